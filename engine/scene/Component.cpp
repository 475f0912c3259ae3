/*
 * Keeps the registry of component classes by name, and the parts of Component that work through
 * its node. Classes come in through Enter; Find and All read what is there. A component without a
 * node finds nothing, is never on, and merely stores its enabled flag.
 */
#include "engine/scene/Component.h"

#include "engine/base/Log.h"
#include "engine/base/OrderedMap.h"
#include "engine/scene/SceneAccess.h"

namespace engine {
namespace {

OrderedMap<std::string, const ComponentClass*>& Registered() {
  // Made on first use, because ENGINE_COMPONENT registers from static initialisers, whose order
  // across source files is not fixed.
  static OrderedMap<std::string, const ComponentClass*> classes;
  return classes;
}

}  // namespace

const ComponentClass* ComponentClass::Find(std::string_view name) {
  const ComponentClass* const* kind = Registered().Find(name);
  return kind ? *kind : nullptr;
}

std::vector<const ComponentClass*> ComponentClass::All() {
  std::vector<const ComponentClass*> classes;
  for (const auto& [name, kind] : Registered()) classes.push_back(kind);
  return classes;
}

std::string ComponentClass::NameOf(const Component& component) {
  // A component may have no class set, and a class has no name until it is registered; the C++
  // type serves then.
  if (component.m_Class && !component.m_Class->m_Name.empty()) return component.m_Class->m_Name;
  return detail::ReadableName(typeid(component));
}

const ComponentClass& ComponentClass::Enter(const ComponentClass& kind, const char* name) {
  // The name is mutable because Of hands out the one object of each class as const.
  kind.m_Name = name;
  Registered().Set(name, &kind);
  return kind;
}

Component::~Component() {
  if (m_Routines) routines::StopAllOf(*this);
}

Ref<Node> Component::GetNode() const {
  return m_Node;
}

void Component::SetEnabled(bool enabled) {
  if (m_Enabled == enabled) return;
  // Set before Switch, which is given the component but not the new value.
  m_Enabled = enabled;
  if (!m_Node) return;
  SceneAccess::NoteChange(m_Node);
  SceneAccess::Switch(*this);
}

bool Component::IsOn() const {
  return m_Enabled && m_Node && m_Node->m_ActiveInTree && !IsGone();
}

Ref<Node> Component::Find(std::string_view path) const {
  return m_Node ? m_Node->Find(path) : nullptr;
}
Ref<Node> Component::Need(std::string_view path) const {
  return m_Node ? m_Node->Need(path) : nullptr;
}

Routine Component::StartRoutine(Step step) {
  return routines::Start(*this, std::move(step));
}
void Component::StopRoutines() {
  routines::StopAllOf(*this);
}

void Component::ReportMissing(const Node& from, std::string_view path, const std::type_info& type) {
  // Once each: lists look their parts up in every frame.
  const std::string what =
      type == typeid(Node) ? "the part" : Format("a {0} on the part", detail::ReadableName(type));
  LogOnce(LogLevel::ERROR, Format("{0} lacks {1} \"{2}\"", from.Path(), what, path));
}

}  // namespace engine
