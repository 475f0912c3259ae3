// What a node can do. A component class overrides the callbacks that it needs, lists its authored fields in
// Describe, and is registered by name:
//
//   class Banner : public Component {
//    public:
//     static void Describe(Description& description);
//     void OnCreated() override;
//     void OnUpdate() override;
//   };
//   ENGINE_COMPONENT(Banner);   // in Banner.cpp
//
// A component can also live as a plain object without a node: its constructor only sets plain data.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "engine/base/Living.h"
#include "engine/base/Step.h"
#include "engine/scene/LayoutHook.h"

namespace engine {

class Component;
class Description;
class Node;

// What a class takes part in, so that the frame and the layout visit only those who want it.
struct CallbackSet {
  bool fixedStep = false;
  bool update = false;
  bool afterFrame = false;
  bool layout = false;
};

class ComponentClass {
 public:
  template <class T>
  static const ComponentClass& Of();
  static const ComponentClass* Find(std::string_view name);  // null when no class is registered under it
  static std::vector<const ComponentClass*> All();
  static std::string NameOf(
      const Component& component);  // for messages; classes without a name give their type's

  template <class T>
  static const ComponentClass& Register(const char* name);

  const std::string& Name() const { return m_Name; }
  const CallbackSet& Callbacks() const { return m_Callbacks; }
  bool CanMake() const { return m_Make != nullptr; }  // not for bases and interfaces
  std::unique_ptr<Component> Make() const { return m_Make(); }
  const Description& Described() const;  // made on first use

 private:
  ComponentClass() = default;
  template <class T>
  static ComponentClass Build();
  static const ComponentClass& Enter(const ComponentClass& kind, const char* name);

  mutable std::string m_Name;
  const std::type_info* m_Type = nullptr;
  CallbackSet m_Callbacks;
  std::unique_ptr<Component> (*m_Make)() = nullptr;
  void (*m_Describe)(Description&) = nullptr;
  mutable std::shared_ptr<const Description> m_Description;
};

#define ENGINE_COMPONENT(Class)                                                \
  [[maybe_unused]] static const ::engine::ComponentClass& registered_##Class = \
      ::engine::ComponentClass::Register<Class>(#Class)

class Component : public Living {
 public:
  ~Component() override;

  Ref<Node> GetNode() const;  // none for a plain object
  bool Enabled() const { return m_Enabled; }
  void SetEnabled(bool enabled);
  bool IsOn() const;  // enabled, and its node active in the tree

  // Shortcuts to its node.
  Ref<Node> Find(std::string_view path) const;
  Ref<Node> Need(std::string_view path) const;
  template <class T>
  Ref<T> Find(std::string_view path) const;
  template <class T>
  Ref<T> Need(std::string_view path) const;
  template <class T>
  Ref<T> Get() const;

  // The routine runs at once, up to its first wait, and ends when this object is hidden or goes. On an
  // inactive object nothing starts, which is no error.
  Routine StartRoutine(Step step);
  void StopRoutines();

  // --- Callbacks, in the order of an object's life. Public, so that the engine can see which ones a class
  // has. Once, when first active in the tree: inside the instantiate call, children before parents, with the
  // whole tree, all references and all sizes there.
  virtual void OnCreated() {}
  // Whenever it becomes active in the tree and itself enabled, and the reverse.
  virtual void OnActivated() {}
  virtual void OnDeactivated() {}
  virtual void OnStart() {}      // once, before its first update and its first drawing
  virtual void OnFixedStep() {}  // at least once a frame
  virtual void OnUpdate() {}
  virtual void OnAfterFrame() {}  // after routines and animators, before drawing
  virtual void OnDestroyed() {}   // once, at the end of the frame; not if it never was created
  virtual void OnPaused(bool paused) {}
  virtual void OnFocus(bool focused) {}
  virtual void OnQuit() {}

  static void Describe(Description&) {}
  static void ReportMissing(const Node& from, std::string_view path, const std::type_info& type);

 protected:
  Component() = default;

 private:
  friend class Node;
  friend class SceneAccess;
  friend class ComponentClass;
  friend struct detail::Chain;

  Node* m_Node = nullptr;
  const ComponentClass* m_Class = nullptr;
  detail::Chain* m_Routines = nullptr;  // started on this object
  bool m_Enabled = true;
  bool m_Created = false;
  bool m_Failed = false;  // its creation has thrown: no callback may find it half made
  bool m_Activated = false;
  bool m_Started = false;
};

namespace detail {
template <class Method>
struct MethodOwner;
template <class Class>
struct MethodOwner<void (Class::*)()> {
  using Type = Class;
};
template <class Method>
inline constexpr bool OVERRIDDEN = !std::is_same_v<typename MethodOwner<Method>::Type, Component>;
}  // namespace detail

template <class T>
ComponentClass ComponentClass::Build() {
  ComponentClass kind;
  kind.m_Type = &typeid(T);
  kind.m_Callbacks = {detail::OVERRIDDEN<decltype(&T::OnFixedStep)>,
                      detail::OVERRIDDEN<decltype(&T::OnUpdate)>,
                      detail::OVERRIDDEN<decltype(&T::OnAfterFrame)>, std::is_base_of_v<LayoutPart, T>};
  if constexpr (std::is_default_constructible_v<T> && !std::is_abstract_v<T>) {
    kind.m_Make = [] { return std::unique_ptr<Component>(std::make_unique<T>()); };
  }
  kind.m_Describe = &T::Describe;
  return kind;
}

template <class T>
const ComponentClass& ComponentClass::Of() {
  static const ComponentClass kind = Build<T>();
  return kind;
}

template <class T>
const ComponentClass& ComponentClass::Register(const char* name) {
  return Enter(Of<T>(), name);
}

}  // namespace engine

#include "engine/scene/Node.h"

namespace engine {

template <class T>
Ref<T> Component::Find(std::string_view path) const {
  return m_Node ? m_Node->Find<T>(path) : nullptr;
}
template <class T>
Ref<T> Component::Need(std::string_view path) const {
  return m_Node ? m_Node->Need<T>(path) : nullptr;
}
template <class T>
Ref<T> Component::Get() const {
  return m_Node ? m_Node->Get<T>() : nullptr;
}

}  // namespace engine
