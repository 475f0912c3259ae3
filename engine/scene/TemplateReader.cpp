// Reads the XML form of templates, which docs/templates.md describes.
#include <pugixml.hpp>

#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "engine/scene/TemplateData.h"
#include "engine/scene/TemplatePlace.h"

namespace engine {
namespace {

// Counted from the top element, which is 0. It bounds how far ReadNode and ReadPart call each
// other for nested elements.
constexpr int DEEPEST = 100;
constexpr std::size_t MOST_NODES = 20'000;  // templates that use templates multiply
constexpr std::size_t LONGEST = 250'000;    // bytes, far more than any needs; countless components take long

// Elements of common kinds and the component that comes with each.
constexpr std::pair<std::string_view, const char*> KINDS[] = {
    {"node", nullptr}, {"camera", "Camera"}, {"canvas", "Canvas"}, {"image", "Image"}, {"text", "Label"}};

// The first letter tells the two sorts of inner elements apart: a capital begins a component,
// anything else a node, use or set.
bool IsCapital(std::string_view name) {
  return !name.empty() && name[0] >= 'A' && name[0] <= 'Z';
}

// Works in two passes. ReadNode and ReadPart go through the elements, adding nodes and components
// and putting field texts aside in m_Pending; Finish then parses these texts, because a path in
// one may name a node that comes further down. Nodes and components are known by their index and
// are only appended, so an index stays good and a parent has a lower one than its children.
// IsBelow and ChildOf rest on that order. Faults are collected and reading goes on where it can.
class TemplateReader : public FieldReader {
 public:
  // The text and the list of faults are only referred to and have to outlive the reader.
  TemplateReader(std::string_view xml, const std::string& name, bool checking,
                 std::vector<std::string>& faults)
      : m_Xml(xml), m_Name(name), m_Checking(checking), m_Faults(faults) {}

  std::shared_ptr<const Template> Read();

  void Fail(const std::string& message) override { m_Faults.push_back(Where() + ": " + message); }
  int FindNode(std::string_view path) override;
  int FindComponent(int node, bool (*is)(const Component&), std::string_view what) override;
  bool FindMethod(std::string_view text, MethodMark& found) override;
  std::string Where() const override { return Format("{0}:{1}", m_Name, m_Line); }
  bool IsChecking() const override { return m_Checking; }

 private:
  // A value whose text is read once all nodes are known.
  struct Pending {
    // The line is kept with the text, so that a fault found in Finish still points to where the
    // text stood.
    int component;
    const DescribedField* field;
    std::string text;
    int line;
  };

  void ReadNode(const pugi::xml_node& element, int parent, int depth);
  int AddNode(int parent);
  int UseTemplate(const pugi::xml_node& element, int parent);
  void ReadPart(const pugi::xml_node& element, int node, int component, int depth);
  void ReadComponent(const pugi::xml_node& element, int node);
  int AddComponent(const char* kind, int node);
  void ReadSwitch(const pugi::xml_attribute& attribute, int component);
  void AddField(int component, std::string_view name, std::string text);
  void AddFieldBelow(int node, std::string_view name, std::string text);
  void TakePictureSize(int node);
  void Finish();

  int ChildOf(int node, std::string_view name) const;
  int Walk(int node, std::string_view path) const;
  bool IsBelow(int node, int top) const;
  const ComponentClass* ClassWith(int component) const { return Plan(component).kind; }
  // The reference may go stale once a node is added, since the vector may move. Ask again by index
  // after that.
  NodePlan& At(int node) { return m_Template->nodes[static_cast<std::size_t>(node)]; }
  const NodePlan& At(int node) const { return m_Template->nodes[static_cast<std::size_t>(node)]; }
  const ComponentPlan& Plan(int component) const {
    return m_Template->components[static_cast<std::size_t>(component)];
  }
  int ComponentCount() const { return static_cast<int>(m_Template->components.size()); }
  ComponentMark MarkOf(int component) const;
  void GoTo(std::ptrdiff_t offset);

  template <class V>
  void ReadValue(std::string_view text, V& value) {
    detail::FieldKind<V>::Read(text, *this, value);
  }

  std::string_view m_Xml;
  std::string m_Name;
  bool m_Checking;
  std::vector<std::string>& m_Faults;
  std::shared_ptr<Template> m_Template = std::make_shared<Template>();
  std::vector<Pending> m_Pending;
  // Paths that do not begin with a slash start here. Finish sets it for each pending field; until
  // then it is the first node.
  int m_Node = 0;  // whose field is being read
  int m_Line = 1;
  // How far into m_Xml the newlines are already counted in m_Line.
  std::ptrdiff_t m_LineOffset = 0;
};

// Lines are counted on from the last place, since elements come in order.
void TemplateReader::GoTo(std::ptrdiff_t offset) {
  offset = std::clamp<std::ptrdiff_t>(offset, 0, static_cast<std::ptrdiff_t>(m_Xml.size()));
  // Counting only goes forwards, so a place further back starts again from the top.
  if (offset < m_LineOffset) m_Line = 1, m_LineOffset = 0;
  m_Line += static_cast<int>(std::count(m_Xml.begin() + m_LineOffset, m_Xml.begin() + offset, '\n'));
  m_LineOffset = offset;
}

// Gives null for a text that is too long, for broken XML and when no node came out of it. After
// other faults there is still a template, so the caller has to look at the faults as well.
std::shared_ptr<const Template> TemplateReader::Read() {
  if (m_Xml.size() > LONGEST) {
    Fail("expected a smaller template");
    return nullptr;
  }
  pugi::xml_document document;
  const pugi::xml_parse_result result = document.load_buffer(m_Xml.data(), m_Xml.size());
  if (!result) {
    GoTo(result.offset);
    Fail(Format("expected sound XML: {0}", result.description()));
    return nullptr;
  }
  m_Template->name = m_Name;
  const pugi::xml_node top = document.document_element();
  // Parent -1 marks the top node of the template.
  ReadNode(top, -1, 0);
  if (top.next_sibling()) {
    GoTo(top.next_sibling().offset_debug());
    Fail("expected one element at the top, with all others inside it");
  }
  if (m_Template->nodes.empty()) return nullptr;
  // Only now do all nodes and components exist that a field may refer to.
  Finish();
  return m_Template;
}

// Adds the node, or all nodes of a used template, and hands attributes and inner elements to
// ReadPart. An unknown kind is one fault, and what is inside it is skipped.
void TemplateReader::ReadNode(const pugi::xml_node& element, int parent, int depth) {
  GoTo(element.offset_debug());
  const std::string_view kind = element.name();
  if (depth > DEEPEST || m_Template->nodes.size() > MOST_NODES) {
    Fail("expected a smaller template");
    return;
  }
  if (kind == "use") {
    const int node = UseTemplate(element, parent);
    if (node >= 0) ReadPart(element, node, -1, depth);
    return;
  }
  const auto* known = std::ranges::find(KINDS, kind, &std::pair<std::string_view, const char*>::first);
  if (known == std::end(KINDS)) {
    Expected("node, camera, canvas, image, text or use", kind);
    return;
  }
  const int node = AddNode(parent);
  // The element's own name comes first, so a path can find an unnamed image as "image". ReadPart
  // reads the place attributes afterwards.
  At(node).name = kind;
  // Image, text and canvas have a rectangle of their own accord; a node or camera has one only
  // below a parent that has one.
  At(node).hasRect = (kind != "node" && kind != "camera") || (parent >= 0 && At(parent).hasRect);
  const int component = known->second ? AddComponent(known->second, node) : -1;
  ReadPart(element, node, component, depth);
}

int TemplateReader::AddNode(int parent) {
  m_Template->nodes.emplace_back().parent = parent;
  return static_cast<int>(m_Template->nodes.size()) - 1;
}

// Copies the used template behind what is there and shifts its numbers. With 5 nodes present, its
// node 0 becomes 5 and hangs on `parent`, and its node 1 with parent 0 becomes 6 with parent 5.
// Returns the number of its top node, or -1 after a fault.
int TemplateReader::UseTemplate(const pugi::xml_node& element, int parent) {
  const std::string path = element.attribute("template").value();
  const TemplatePtr used = LoadTemplate(path);
  if (!used) {
    Expected("the path of a sound template", path);
    return -1;
  }
  Template& all = *m_Template;
  // Both counts have to be taken before anything is appended, since they are the shifts for all
  // that follows.
  const int firstNode = static_cast<int>(all.nodes.size()), firstComponent = ComponentCount();
  for (const NodePlan& plan : used->nodes) {
    all.nodes.push_back(plan);
    all.nodes.back().parent = plan.parent < 0 ? parent : plan.parent + firstNode;
  }
  for (const ComponentPlan& plan : used->components) {
    all.components.push_back(plan);
    all.components.back().node += firstNode;
  }
  for (const FieldPlan& plan : used->fields) {
    all.fields.push_back(plan);
    all.fields.back().component += firstComponent;
    // The value is copied as it was parsed, so a node number in it still counts from the used
    // template's top node. The scope says where that node is now; for templates within templates
    // the shifts add up.
    all.fields.back().scope += firstNode;
  }
  for (const SizePlan& plan : used->sizes) {
    all.sizes.push_back({plan.component + firstComponent, plan.takeSize});
  }
  return firstNode;
}

// The attributes and inner elements of a node. `component` is the one that came with its kind; a used
// template has none, and an attribute goes to the first component in it that knows the field.
void TemplateReader::ReadPart(const pugi::xml_node& element, int node, int component, int depth) {
  // ReadNode has checked this for its own elements, but a set inside a set comes here directly.
  if (depth > DEEPEST) return Fail("expected a smaller template");
  const std::string_view kind = element.name();
  const bool overrides = kind == "use" || kind == "set";
  // The component with the picture has to exist by now: an image got it from its kind, and a used
  // template brought its own.
  if (ReadPlace(element, *this, At(node))) TakePictureSize(node);
  for (const pugi::xml_attribute& attribute : element.attributes()) {
    const std::string_view name = attribute.name();
    // These two say which template or part is meant and are not fields.
    if (IsPlaceName(name) || (overrides && name == (kind == "use" ? "template" : "part"))) continue;
    if (overrides)
      AddFieldBelow(node, name, attribute.value());
    else if (component < 0)
      Fail(Format("expected name, at, size and the like, found \"{0}\"", name));
    else if (name == "enabled")
      ReadSwitch(attribute, component);
    else
      AddField(component, name, attribute.value());
  }
  for (const pugi::xml_node& inner : element.children()) {
    GoTo(inner.offset_debug());
    const std::string_view name = inner.name();
    if (inner.type() == pugi::node_pcdata || inner.type() == pugi::node_cdata) {
      const std::string text(TrimBlanks(inner.value()));
      // Text inside the element fills the same field as the attribute "text". It is added later,
      // so with both given the inner text wins in Finish.
      if (component >= 0 && kind == "text")
        AddField(component, "text", text);
      else
        Expected("elements", text);
    } else if (inner.type() != pugi::node_element) {
      continue;
    } else if (IsCapital(name)) {
      ReadComponent(inner, node);
    } else if (name == "set" && overrides) {
      const std::string_view path = inner.attribute("part").value();
      // Without the attribute the path is empty and Walk gives the node itself.
      const int part = Walk(node, path);
      if (part >= 0)
        ReadPart(inner, part, -1, depth + 1);
      else
        Expected("a part of the used template", path);
    } else {
      // This may also add a node below a part of a used template. Its number then comes after all
      // the copied ones, so the nodes below a part need not be numbered in one run.
      ReadNode(inner, node, depth + 1);
    }
  }
}

// --- Components and their fields

int TemplateReader::AddComponent(const char* name, int node) {
  // A component that cannot be made is refused here, which lets FindComponent call Make on
  // whatever is in the list.
  const ComponentClass* kind = ComponentClass::Find(name);
  if (!kind || !kind->CanMake()) {
    Expected("a component", name);
    return -1;
  }
  m_Template->components.push_back({node, kind});
  return ComponentCount() - 1;
}

void TemplateReader::ReadComponent(const pugi::xml_node& element, int node) {
  int component = -1;
  // In a used template a component that is there already is meant.
  for (int i = 0; i < ComponentCount(); ++i) {
    if (Plan(i).node == node && Plan(i).kind->Name() == element.name()) component = i;
  }
  const std::string_view outer = element.parent().name();
  // Outside use and set, a second element of the same name adds a second component. Inside them it
  // changes the one found, or adds one if there is none.
  if (component < 0 || (outer != "use" && outer != "set")) component = AddComponent(element.name(), node);
  // AddComponent has reported it already; going on would bring a fault for each attribute too.
  if (component < 0) return;
  for (const pugi::xml_attribute& attribute : element.attributes()) {
    if (std::string_view(attribute.name()) == "enabled")
      ReadSwitch(attribute, component);
    else
      AddField(component, attribute.name(), attribute.value());
  }
  // Fields as elements: for long texts, and one for each part of a list.
  std::vector<std::pair<std::string, std::string>> fields;
  for (const pugi::xml_node& inner : element.children()) {
    if (inner.type() != pugi::node_element) continue;
    const DescribedField* field = Plan(component).kind->Described().FindField(inner.name());
    const std::string text(TrimBlanks(inner.child_value()));
    const auto old = std::ranges::find(fields, inner.name(), &std::pair<std::string, std::string>::first);
    if (field && field->TakesList() && old != fields.end())
      old->second += text + detail::LIST_SIGN;
    else
      fields.emplace_back(inner.name(), field && field->TakesList() ? text + detail::LIST_SIGN : text);
  }
  for (auto& [name, text] : fields) AddField(component, name, std::move(text));
}

void TemplateReader::ReadSwitch(const pugi::xml_attribute& attribute, int component) {
  // The switch belongs to the component's plan and is not a described field. It refers to no node,
  // so it is read at once and overwrites what a used template had.
  ReadValue(attribute.value(), m_Template->components[static_cast<std::size_t>(component)].enabled);
}

// Finds the field but leaves the text unparsed until Finish. An unknown name is reported together
// with the names that the class does have.
void TemplateReader::AddField(int component, std::string_view name, std::string text) {
  const ComponentClass& kind = *Plan(component).kind;
  if (const DescribedField* field = kind.Described().FindField(name)) {
    m_Pending.push_back({component, field, std::move(text), m_Line});
    return;
  }
  std::string known;
  for (const auto& field : kind.Described().Fields()) known += (known.empty() ? "" : ", ") + field->Name();
  Fail(Format("expected a field of {0} ({1}), found \"{2}\"", kind.Name(), known, name));
}

// Takes the component on the lowest numbered node at or below `node`, and on that node the first
// that has the field. Order in the list is not enough, as a component added later may sit on an
// earlier node: with components on nodes 4, 2 and 2 that all know the field, the second is taken.
void TemplateReader::AddFieldBelow(int node, std::string_view name, std::string text) {
  int first = -1;
  for (int component = 0; component < ComponentCount(); ++component) {
    const int place = Plan(component).node;
    if (first >= 0 && place >= Plan(first).node) continue;
    if (IsBelow(place, node) && Plan(component).kind->Described().FindField(name)) first = component;
  }
  if (first < 0) return Expected("a field of a component in the used template", name);
  AddField(first, name, std::move(text));
}

// Only notes the component and its method in the template; nothing is called here.
void TemplateReader::TakePictureSize(int node) {
  for (int component = 0; component < ComponentCount(); ++component) {
    if (Plan(component).node != node) continue;
    if (const DescribedMethod* method = Plan(component).kind->Described().FindMethod("TakePictureSize")) {
      m_Template->sizes.push_back({component, method});
      return;
    }
  }
  Fail("expected two numbers as the size: there is no picture here");
}

void TemplateReader::Finish() {
  std::vector<FieldPlan>& fields = m_Template->fields;
  for (const Pending& pending : m_Pending) {
    // Set without GoTo, so m_Line and m_LineOffset no longer belong together. GoTo must not be
    // used after this.
    m_Line = pending.line;
    // Parse comes back to FindNode and FindMethod, which start from this node.
    m_Node = Plan(pending.component).node;
    FieldValue value = pending.field->Parse(pending.text, *this);
    // Without a value, one that came from a used template stays in force.
    if (!value.has_value()) continue;
    // One value for each field of a component: a later one replaces an earlier one, also one
    // copied from a used template.
    std::erase_if(fields, [&](const FieldPlan& old) {
      return old.component == pending.component && old.field == pending.field;
    });
    // Node numbers in this value were found in this template, so its scope is the first node.
    fields.push_back({pending.component, pending.field, std::move(value), 0});
  }
  // Orders by component and then by the place of the field in its class, whatever the order in the
  // XML. No two plans share a rank, so it does not matter that the sort is not stable.
  const auto rank = [&](const FieldPlan& plan) {
    const auto& described = Plan(plan.component).kind->Described().Fields();
    const auto place =
        std::ranges::find(described, plan.field, [](const auto& field) { return field.get(); });
    return std::pair(plan.component, place - described.begin());
  };
  std::ranges::sort(fields, {}, rank);
}

// --- References

bool TemplateReader::IsBelow(int node, int top) const {
  while (node > top) node = At(node).parent;
  return node == top;
}

int TemplateReader::ChildOf(int node, std::string_view name) const {
  // Children come after their parent. Of several with the same name the first is found.
  for (int child = node + 1; child < static_cast<int>(m_Template->nodes.size()); ++child) {
    if (At(child).parent == node && At(child).name == name) return child;
  }
  return -1;
}

// Follows the path part by part; "Box/../Icon" goes to the child Box, back, and to Icon. Empty
// parts and "." stay where they are. Going above the top node or missing a child gives -1, which
// ends the walk.
int TemplateReader::Walk(int node, std::string_view path) const {
  while (node >= 0 && !path.empty()) {
    const std::string_view part = path.substr(0, path.find('/'));
    path.remove_prefix(std::min(path.size(), part.size() + 1));
    if (part == "..")
      node = At(node).parent;
    else if (!part.empty() && part != ".")
      node = ChildOf(node, part);
  }
  return node;
}

int TemplateReader::FindNode(std::string_view path) {
  // Looks from the field's own node first and then from the top node, so "Panel/Icon" may be meant
  // either way. A leading slash leaves out the first attempt. The top node's own name is not part
  // of a path.
  int node = path.starts_with('/') ? -1 : Walk(m_Node, path);
  if (node < 0) node = Walk(0, path);
  if (node < 0) Expected("the path of a node in this template", path);
  return node;
}

ComponentMark TemplateReader::MarkOf(int component) const {
  int place = 0;
  // Counts the components before it on the same node: with components on nodes 2, 5 and 2, the
  // third has place 1.
  for (int i = 0; i < component; ++i) place += Plan(i).node == Plan(component).node;
  return {Plan(component).node, place, nullptr};
}

// Returns the place among the node's own components, not the index in the template. `is` tests an
// object and not a class, so one is made for the test.
int TemplateReader::FindComponent(int node, bool (*is)(const Component&), std::string_view what) {
  for (int component = 0; component < ComponentCount(); ++component) {
    if (Plan(component).node == node && is(*Plan(component).kind->Make())) return MarkOf(component).place;
  }
  Fail(Format("expected a {0} on the node \"{1}\"", what, At(node).name));
  return -1;
}

// "Method", "Method(3)" or "Path/Of/Node:Method(3)". Without a path the nearest component counts, from the
// node upwards.
bool TemplateReader::FindMethod(std::string_view text, MethodMark& found) {
  const std::size_t colon = text.rfind(':');
  std::string_view name = colon == std::string_view::npos ? text : text.substr(colon + 1);
  int node = colon == std::string_view::npos ? m_Node : FindNode(text.substr(0, colon));
  if (node < 0) return false;
  std::optional<int> argument;
  const std::size_t bracket = name.find('(');
  if (bracket != std::string_view::npos && name.ends_with(')')) {
    // For "Open(3)" the bracket is at 4 and the length is 7, which leaves one character from 5 on:
    // "3".
    argument = ReadInt(name.substr(bracket + 1, name.size() - bracket - 2));
    if (!argument) return Expected("a whole number in the brackets", text), false;
    name = name.substr(0, bracket);
  }
  // With a path only that one node is searched; without one the search climbs to the top node,
  // whose parent is -1.
  for (; node >= 0; node = colon == std::string_view::npos ? At(node).parent : -1) {
    for (int component = 0; component < ComponentCount(); ++component) {
      if (Plan(component).node != node) continue;
      const DescribedMethod* method = Plan(component).kind->Described().FindMethod(name);
      if (!method) continue;
      // The first component with a method of this name decides. If the number does not fit, the
      // search does not go on to another.
      if (method->takesNumber != argument.has_value()) {
        return Expected(method->takesNumber ? "a number in brackets" : "no number in brackets", text), false;
      }
      found = {MarkOf(component), method->name, argument.value_or(0)};
      return true;
    }
  }
  Expected("a method of a component at or above this node", text);
  return false;
}

}  // namespace

std::shared_ptr<const Template> ParseTemplate(std::string_view xml, const std::string& name, bool checking,
                                              std::vector<std::string>& faults) {
  return TemplateReader(xml, name, checking, faults).Read();
}

}  // namespace engine
