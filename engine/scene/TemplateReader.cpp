// Reads the XML form of templates, which docs/templates.md describes.
#include <pugixml.hpp>

#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "engine/render/Layers.h"
#include "engine/scene/TemplateData.h"

namespace engine {
namespace {

constexpr int DEEPEST = 100;
constexpr std::size_t MOST_NODES = 20'000;  // templates that use templates multiply

// Elements of common kinds and the component that comes with each.
constexpr std::pair<std::string_view, const char*> KINDS[] = {
    {"node", nullptr}, {"camera", "Camera"}, {"canvas", "Canvas"}, {"image", "Image"}, {"text", "Label"}};

bool IsPlaceName(std::string_view name) {
  static constexpr std::string_view NAMES[] = {"name",     "tag",    "layer", "active", "at",
                                               "size",     "anchor", "inset", "pivot",  "z",
                                               "position", "angles", "scale"};
  return std::ranges::find(NAMES, name) != std::end(NAMES);
}

bool IsCapital(std::string_view name) {
  return !name.empty() && name[0] >= 'A' && name[0] <= 'Z';
}

class TemplateReader : public FieldReader {
 public:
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
    int component;
    const DescribedField* field;
    std::string text;
    int line;
  };

  void ReadNode(const pugi::xml_node& element, int parent, int depth);
  int AddNode(int parent);
  int UseTemplate(const pugi::xml_node& element, int parent);
  void ReadPart(const pugi::xml_node& element, int node, int component, int depth);
  void ReadPlace(const pugi::xml_node& element, int node);
  void ReadAnchor(std::string_view text, NodePlan& plan);
  void ReadInset(const pugi::xml_node& element, std::string_view text, NodePlan& plan);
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
  int m_Node = 0;  // whose field is being read
  int m_Line = 1;
  std::ptrdiff_t m_LineOffset = 0;
};

// Lines are counted on from the last place, since elements come in order.
void TemplateReader::GoTo(std::ptrdiff_t offset) {
  offset = std::clamp<std::ptrdiff_t>(offset, 0, static_cast<std::ptrdiff_t>(m_Xml.size()));
  if (offset < m_LineOffset) m_Line = 1, m_LineOffset = 0;
  m_Line += static_cast<int>(std::count(m_Xml.begin() + m_LineOffset, m_Xml.begin() + offset, '\n'));
  m_LineOffset = offset;
}

std::shared_ptr<const Template> TemplateReader::Read() {
  pugi::xml_document document;
  const pugi::xml_parse_result result = document.load_buffer(m_Xml.data(), m_Xml.size());
  if (!result) {
    GoTo(result.offset);
    Fail(Format("expected sound XML: {0}", result.description()));
    return nullptr;
  }
  m_Template->name = m_Name;
  const pugi::xml_node top = document.document_element();
  ReadNode(top, -1, 0);
  if (top.next_sibling()) {
    GoTo(top.next_sibling().offset_debug());
    Fail("expected one element at the top, with all others inside it");
  }
  if (m_Template->nodes.empty()) return nullptr;
  Finish();
  return m_Template;
}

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
  At(node).name = kind;
  At(node).hasRect = (kind != "node" && kind != "camera") || (parent >= 0 && At(parent).hasRect);
  const int component = known->second ? AddComponent(known->second, node) : -1;
  ReadPart(element, node, component, depth);
}

int TemplateReader::AddNode(int parent) {
  m_Template->nodes.emplace_back().parent = parent;
  return static_cast<int>(m_Template->nodes.size()) - 1;
}

int TemplateReader::UseTemplate(const pugi::xml_node& element, int parent) {
  const std::string path = element.attribute("template").value();
  const TemplatePtr used = LoadTemplate(path);
  if (!used) {
    Expected("the path of a sound template", path);
    return -1;
  }
  Template& all = *m_Template;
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
  const std::string_view kind = element.name();
  const bool overrides = kind == "use" || kind == "set";
  ReadPlace(element, node);
  for (const pugi::xml_attribute& attribute : element.attributes()) {
    const std::string_view name = attribute.name();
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
      const int part = Walk(node, path);
      if (part >= 0)
        ReadPart(inner, part, -1, depth + 1);
      else
        Expected("a part of the used template", path);
    } else {
      ReadNode(inner, node, depth + 1);
    }
  }
}

void TemplateReader::ReadPlace(const pugi::xml_node& element, int node) {
  NodePlan& plan = At(node);
  const auto text = [&](const char* name) -> std::optional<std::string_view> {
    const pugi::xml_attribute attribute = element.attribute(name);
    return attribute ? std::optional<std::string_view>(attribute.value()) : std::nullopt;
  };
  const auto numbers = [&](std::string_view value, Vec3 one) {
    // One number stands for a turn about z, or for the same scale on all axes.
    if (const std::optional<float> single = ReadFloat(value)) return one * *single;
    Vec3 three{0};
    ReadValue(value, three);
    return three;
  };
  if (const auto value = text("name")) plan.name = *value;
  if (const auto value = text("tag")) plan.tag = *value;
  if (const auto value = text("active")) ReadValue(*value, plan.active);
  if (const auto value = text("layer")) plan.layer = layers::Number(*value);
  if (const auto value = text("scale")) plan.scale = numbers(*value, Vec3(1));
  if (const auto value = text("angles")) {
    plan.angles = numbers(*value, Vec3(0, 0, 1));
    plan.rotation = RotationOf(plan.angles);
  }
  if (const auto value = text("z")) ReadValue(*value, plan.position.z);

  const auto at = text("at"), size = text("size"), anchor = text("anchor"), inset = text("inset");
  if (at || size || anchor || inset || text("pivot")) plan.hasRect = true;
  if (const auto value = text("position")) {
    if (plan.hasRect)
      Fail("expected \"at\" and \"z\" in place of \"position\": this node has a rectangle");
    else
      ReadValue(*value, plan.position);
  }
  if (!plan.hasRect) return;
  SceneAccess::RectData& rect = plan.rect;
  if (const auto value = text("pivot")) ReadValue(*value, rect.pivot);
  if (inset) {
    ReadInset(element, *inset, plan);
    return;
  }
  const bool filled = rect.anchorMin == Vec2(0) && rect.anchorMax == Vec2(1) && rect.sizeDelta == Vec2(0);
  if (anchor)
    ReadAnchor(*anchor, plan);
  else if (size && filled)
    rect.anchorMin = rect.anchorMax = Vec2(0.5f);
  if (size && *size == "picture") {
    rect.sizeDelta = Vec2(0);
    TakePictureSize(node);
  } else if (size) {
    ReadValue(*size, rect.sizeDelta);
  } else if (anchor && filled) {
    for (int axis = 0; axis < 2; ++axis) {
      if (rect.anchorMin[axis] == rect.anchorMax[axis]) rect.sizeDelta[axis] = 100;
    }
  }
  if (at) ReadValue(*at, plan.at);
  plan.PlaceByGrip();
}

void TemplateReader::ReadAnchor(std::string_view text, NodePlan& plan) {
  SceneAccess::RectData& rect = plan.rect;
  if (text.find_first_of("0123456789") != std::string_view::npos) {
    Vec4 numbers{0};
    ReadValue(text, numbers);
    rect.anchorMin = {numbers.x, numbers.y};
    rect.anchorMax = {numbers.z, numbers.w};
    return;
  }
  const std::vector<std::string> words = Split(std::string(TrimBlanks(text)), " ");
  Vec2 low{0.5f}, high{0.5f};
  bool taken[2] = {false, false}, known = words.size() <= 2;
  const auto take = [&](int axis, float from, float to) {
    known = known && !taken[axis];
    taken[axis] = true;
    low[axis] = from, high[axis] = to;
  };
  for (const std::string& word : words) {
    if (word == "left")
      take(0, 0, 0);
    else if (word == "right")
      take(0, 1, 1);
    else if (word == "bottom")
      take(1, 0, 0);
    else if (word == "top")
      take(1, 1, 1);
    else if (word != "stretch" && word != "center")
      known = false;
  }
  // "stretch" takes the axis that the other word leaves, or its own place in the pair.
  for (std::size_t i = 0; known && i < words.size(); ++i) {
    if (words[i] != "stretch") continue;
    if (words.size() == 1)
      take(0, 0, 1), take(1, 0, 1);
    else if (taken[0])
      take(1, 0, 1);
    else if (taken[1])
      take(0, 0, 1);
    else
      take(static_cast<int>(i), 0, 1);
  }
  if (!known) {
    Expected("an anchor like \"left top\", \"center\", \"stretch bottom\" or four numbers", text);
    return;
  }
  rect.anchorMin = low;
  rect.anchorMax = high;
}

void TemplateReader::ReadInset(const pugi::xml_node& element, std::string_view text, NodePlan& plan) {
  for (const char* other : {"at", "size", "anchor"}) {
    if (element.attribute(other)) Fail(Format("expected either \"inset\" or \"{0}\"", other));
  }
  Vec4 inset{0};  // left, bottom, right, top
  if (const std::optional<float> all = ReadFloat(text))
    inset = Vec4(*all);
  else
    ReadValue(text, inset);
  SceneAccess::RectData& rect = plan.rect;
  rect.anchorMin = Vec2(0);
  rect.anchorMax = Vec2(1);
  rect.sizeDelta = {-inset.x - inset.z, -inset.y - inset.w};
  plan.at = {(inset.x - inset.z) / 2, (inset.y - inset.w) / 2};
  plan.PlaceByGrip();
}

// --- Components and their fields

int TemplateReader::AddComponent(const char* name, int node) {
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
  if (component < 0 || (outer != "use" && outer != "set")) component = AddComponent(element.name(), node);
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
  ReadValue(attribute.value(), m_Template->components[static_cast<std::size_t>(component)].enabled);
}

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

void TemplateReader::AddFieldBelow(int node, std::string_view name, std::string text) {
  for (int below = node; below < static_cast<int>(m_Template->nodes.size()); ++below) {
    if (!IsBelow(below, node)) continue;
    for (int component = 0; component < ComponentCount(); ++component) {
      if (Plan(component).node != below || !Plan(component).kind->Described().FindField(name)) continue;
      AddField(component, name, std::move(text));
      return;
    }
  }
  Expected("a field of a component in the used template", name);
}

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
    m_Line = pending.line;
    m_Node = Plan(pending.component).node;
    FieldValue value = pending.field->Parse(pending.text, *this);
    if (!value.has_value()) continue;
    std::erase_if(fields, [&](const FieldPlan& old) {
      return old.component == pending.component && old.field == pending.field;
    });
    fields.push_back({pending.component, pending.field, std::move(value), 0});
  }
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
  for (int child = node + 1; child < static_cast<int>(m_Template->nodes.size()); ++child) {
    if (At(child).parent == node && At(child).name == name) return child;
  }
  return -1;
}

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
  int node = path.starts_with('/') ? -1 : Walk(m_Node, path);
  if (node < 0) node = Walk(0, path);
  if (node < 0) Expected("the path of a node in this template", path);
  return node;
}

ComponentMark TemplateReader::MarkOf(int component) const {
  int place = 0;
  for (int i = 0; i < component; ++i) place += Plan(i).node == Plan(component).node;
  return {Plan(component).node, place, nullptr};
}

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
    argument = ReadInt(name.substr(bracket + 1, name.size() - bracket - 2));
    if (!argument) return Expected("a whole number in the brackets", text), false;
    name = name.substr(0, bracket);
  }
  for (; node >= 0; node = colon == std::string_view::npos ? At(node).parent : -1) {
    for (int component = 0; component < ComponentCount(); ++component) {
      if (Plan(component).node != node) continue;
      const DescribedMethod* method = Plan(component).kind->Described().FindMethod(name);
      if (!method) continue;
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
