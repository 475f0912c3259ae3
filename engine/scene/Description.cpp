/*
 * Collects the fields and methods a component class describes and turns field text into values.
 * Parsing reads text through FieldKind into a stored form in which references are marks, that is,
 * places among the nodes of a template. FieldTargets later turns marks into references for one
 * copy, or makes marks from the references of a live object. Read functions report a fault through
 * the FieldReader and return false, upon which TypedField::Parse drops what was read so far.
 */
#include "engine/scene/Description.h"

#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "engine/scene/SceneAccess.h"

namespace engine {

// Runs m_Describe on the first call and keeps the result for later ones. The list is filled in a
// local object first, so if m_Describe throws, m_Description stays empty and the next call starts
// afresh.
const Description& ComponentClass::Described() const {
  if (!m_Description) {
    auto description = std::make_shared<Description>();
    m_Describe(*description);
    m_Description = std::move(description);
  }
  return *m_Description;
}

// A field with a known name takes over the slot of the former one, so a derived class can change a
// field without changing when it is set in a new object.
void Description::Add(std::unique_ptr<DescribedField> field) {
  for (auto& old : m_Fields) {
    if (old->Name() == field->Name()) {
      old = std::move(field);
      return;
    }
  }
  m_Fields.push_back(std::move(field));
}

// Unlike a field, a method described again moves to the end of the list. Pointers from FindMethod
// point into this vector, so they must not be held across a later Add.
void Description::Add(DescribedMethod method) {
  std::erase_if(m_Methods, [&](const DescribedMethod& old) { return old.name == method.name; });
  m_Methods.push_back(std::move(method));
}

const DescribedField* Description::FindField(std::string_view name) const {
  for (const auto& field : m_Fields) {
    if (field->Name() == name) return field.get();
  }
  return nullptr;
}

const DescribedMethod* Description::FindMethod(std::string_view name) const {
  for (const DescribedMethod& method : m_Methods) {
    if (method.name == name) return &method;
  }
  return nullptr;
}

void FieldReader::Expected(std::string_view what, std::string_view text) {
  Fail(Format("expected {0}, found \"{1}\"", what, text));
}

// A negative index stands for a node outside the template or for no node at all; in the latter
// case outside is null.
Ref<Node> FieldTargets::Resolve(const NodeMark& mark) const {
  return mark.node < 0 ? mark.outside : Ref<Node>(nodes[static_cast<std::size_t>(mark.node)]);
}

Ref<Component> FieldTargets::Resolve(const ComponentMark& mark) const {
  if (mark.node < 0) return mark.outside;
  const auto& components = nodes[static_cast<std::size_t>(mark.node)]->Components();
  // A place of -1 becomes the largest size_t here, so the test below catches it too and gives
  // null.
  const auto place = static_cast<std::size_t>(mark.place);
  if (place >= components.size()) return nullptr;
  return components[place].get();
}

NodeMark FieldTargets::MarkOf(const Ref<Node>& node) const {
  // Even for a null node indices is dereferenced, so it must be set before any Store.
  const auto place = node ? indices->find(node) : indices->end();
  return place == indices->end() ? NodeMark{-1, node} : NodeMark{place->second, nullptr};
}

ComponentMark FieldTargets::MarkOf(const Ref<Component>& component) const {
  // A component without a node has no place to count, so the reference itself is kept, as for one
  // whose node is not among the indices.
  if (!component || !component->GetNode()) return {-1, -1, component};
  const NodeMark mark = MarkOf(component->GetNode());
  if (mark.node < 0) return {-1, -1, component};
  int place = 0;
  for (const auto& sibling : component->GetNode()->Components()) {
    // The second component of node 3 becomes {3, 1}; in a copy this resolves to the second
    // component of the node at index 3 there.
    if (sibling.get() == component.Get()) return {mark.node, place, nullptr};
    ++place;
  }
  return {};
}

namespace detail {
namespace {

// Numbers with blanks between them.
bool ReadNumbers(std::string_view text, FieldReader& reader, const char* what, std::span<float> numbers) {
  std::string_view rest = TrimBlanks(text);
  for (float& number : numbers) {
    // Without a further blank find_first_of gives npos and the word is all the rest. For "1 2" the
    // words are "1" and then "2", after which rest is empty.
    const std::string_view word = rest.substr(0, rest.find_first_of(" \t\n\r"));
    const std::optional<float> value = ReadFloat(word);
    if (!value) return reader.Expected(what, text), false;
    number = *value;
    rest = TrimBlanks(rest.substr(word.size()));
  }
  // Numbers left over are a fault as well: "1 2 3" does not pass for two numbers.
  if (!rest.empty()) reader.Expected(what, text);
  return rest.empty();
}

}  // namespace

bool FieldKind<bool>::Read(std::string_view text, FieldReader& reader, bool& stored) {
  // Only the exact words count: "True" or a word with blanks around it is a fault.
  stored = text == "true";
  if (stored || text == "false") return true;
  reader.Expected("true or false", text);
  return false;
}

bool FieldKind<int>::Read(std::string_view text, FieldReader& reader, int& stored) {
  const std::optional<int> value = ReadInt(text);
  if (!value) return reader.Expected("a whole number", text), false;
  stored = *value;
  return true;
}

bool FieldKind<float>::Read(std::string_view text, FieldReader& reader, float& stored) {
  return ReadNumbers(text, reader, "a number", {&stored, 1});
}

bool FieldKind<std::string>::Read(std::string_view text, FieldReader&, std::string& stored) {
  stored = text;
  return true;
}

bool FieldKind<Color>::Read(std::string_view text, FieldReader& reader, Color& stored) {
  if (Color::Parse(TrimBlanks(text), stored)) return true;
  reader.Expected("a colour like #FFCC00 or #FFCC0080", text);
  return false;
}

bool FieldKind<Vec2>::Read(std::string_view text, FieldReader& reader, Vec2& stored) {
  return ReadNumbers(text, reader, "two numbers", {&stored.x, 2});
}
bool FieldKind<Vec3>::Read(std::string_view text, FieldReader& reader, Vec3& stored) {
  return ReadNumbers(text, reader, "three numbers", {&stored.x, 3});
}
bool FieldKind<Vec4>::Read(std::string_view text, FieldReader& reader, Vec4& stored) {
  return ReadNumbers(text, reader, "four numbers", {&stored.x, 4});
}
bool FieldKind<Rect>::Read(std::string_view text, FieldReader& reader, Rect& stored) {
  float numbers[4];
  // The numbers go through an array, so a fault leaves stored untouched.
  if (!ReadNumbers(text, reader, "left, bottom, width and height", numbers)) return false;
  stored = {numbers[0], numbers[1], numbers[2], numbers[3]};
  return true;
}

bool FieldKind<Ref<Node>>::Read(std::string_view text, FieldReader& reader, NodeMark& stored) {
  // Empty text is a valid null reference: the mark keeps its -1 and its null outside. After a
  // failed search FindNode has already reported the fault, so nothing is added here.
  if (text.empty()) return true;
  stored.node = reader.FindNode(text);
  return stored.node >= 0;
}

bool FieldKind<Binding>::Read(std::string_view text, FieldReader& reader, Stored& stored) {
  for (std::string_view part : SplitList(text)) {
    if (!reader.FindMethod(part, stored.emplace_back())) return false;
  }
  return true;
}

Binding FieldKind<Binding>::Resolve(const Stored& stored, const FieldTargets& targets) {
  Binding binding;
  for (const MethodMark& mark : stored) {
    // Only the component depends on the copy; method name and argument are carried over. A
    // component that resolves to null still yields a target.
    binding.Targets().push_back({targets.Resolve(mark.component), mark.method, mark.argument});
  }
  return binding;
}

FieldKind<Binding>::Stored FieldKind<Binding>::Store(const Binding& binding, const FieldTargets& targets) {
  Stored stored;
  for (const Binding::Target& target : binding.Targets()) {
    stored.push_back({targets.MarkOf(target.component), target.method, target.argument});
  }
  return stored;
}

// One LIST_SIGN anywhere makes commas ordinary characters. Otherwise "A/B, C" gives "A/B" and "C",
// "A,,B" has an empty part in the middle, and a comma at the very end adds no part. The parts are
// views into text and must not outlive it.
std::vector<std::string_view> SplitList(std::string_view text) {
  std::vector<std::string_view> parts;
  const bool joined = text.find(LIST_SIGN) != std::string_view::npos;
  while (!text.empty()) {
    const std::size_t end = text.find(joined ? LIST_SIGN : ',');
    std::string_view part = text.substr(0, end);
    text = end == std::string_view::npos ? std::string_view() : text.substr(end + 1);
    // A name may end in a blank, but none begins with one.
    if (!joined) part.remove_prefix(std::min(part.size(), part.find_first_not_of(" \t\n\r")));
    parts.push_back(part);
  }
  return parts;
}

// A failed load is not remembered, so each further copy tries again and comes back here, hence
// LogOnce. The name of the kind is null as long as no reader is registered for it.
void ReportResource(const std::string& where, const char* what, const std::string& path) {
  LogOnce(LogLevel::ERROR,
          Format("{0}: expected {1}, found \"{2}\"", where, what ? what : "a resource", path));
}

void ExpectedName(FieldReader& reader, std::string_view text, const std::vector<const char*>& names) {
  std::string list;
  for (const char* name : names) list += (list.empty() ? "" : ", ") + std::string(name);
  reader.Expected("one of " + list, text);
}

// This list must match the extern declarations in DescriptionDetail.h: a type declared there but
// absent here would fail to link. Types in neither list, such as Rect, are instantiated where they
// are used.
template class TypedField<bool>;
template class TypedField<int>;
template class TypedField<float>;
template class TypedField<std::string>;
template class TypedField<Color>;
template class TypedField<Vec2>;
template class TypedField<Vec3>;
template class TypedField<Vec4>;
template class TypedField<Ref<Node>>;
template class TypedField<std::vector<Ref<Node>>>;
template class TypedField<TemplatePtr>;
template class TypedField<Binding>;

}  // namespace detail
}  // namespace engine
