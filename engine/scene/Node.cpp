/*
 * Builds and rearranges the tree of nodes and answers look-ups in it. Changes to the tree go
 * through SceneAccess: a node or component is made and linked first, and only then do Refresh or
 * Create and Switch run the callbacks that are due, inside the same call. Moving a node takes it
 * out of one list of owners and puts it at the end of another. Look-ups walk the children in their
 * order and change nothing.
 */
#include "engine/scene/Node.h"

#include "engine/base/Log.h"
#include "engine/scene/SceneAccess.h"

namespace engine {

// Defined here and not in the header, which only declares RectData; the unique_ptr to it needs the
// full type.
Node::Node() = default;
Node::~Node() = default;

Ref<Node> Node::Create(std::string name, Node* parent) {
  Node& node = SceneAccess::MakeNode(std::move(name), parent, false);
  SceneAccess::Refresh(node);
  return &node;
}

Ref<Node> Node::CreateWithRect(std::string name, Node* parent) {
  Node& node = SceneAccess::MakeNode(std::move(name), parent, true);
  SceneAccess::Refresh(node);
  return &node;
}

void Node::SetLayer(int layer) {
  if (m_Layer == layer) return;
  m_Layer = layer;
  ++SceneAccess::treeVersion;
}

void Node::SetActive(bool active) {
  if (m_Active == active) return;
  m_Active = active;
  // Reported even when a hidden parent keeps the node hidden, in which case Refresh does nothing.
  SceneAccess::NoteChange(this);
  SceneAccess::Refresh(*this);
}

void Node::SetParent(Node* parent, Keep keep) {
  // The present parent is no change, so the node does not go last among its siblings either.
  if (parent == m_Parent || IsGone()) return;
  if (parent && parent->IsBelow(this)) {
    LogError("{0} cannot be moved below itself", Path());
    return;
  }
  Vec3 position, scale;
  Rotation rotation;
  Vec2 size{0};
  // World values depend on the old parents and must be read before Unlink.
  if (keep == Keep::PLACE) {
    position = Position();
    rotation = WorldRotation();
    scale = WorldScale();
    size = Size();
  }
  std::unique_ptr<Node> owned;
  SceneAccess::Unlink(*this, owned);
  SceneAccess::Link(std::move(owned), parent, parent ? *parent->m_Scene : *m_Scene);
  if (keep == Keep::PLACE) {
    // The turn comes first, because WorldScale measures along the turned axes.
    SetWorldRotation(rotation);
    // What a scale of 1 would come to here; the quotient brings the old look back.
    SetLocalScale(Vec3(1));
    // With an old world scale of 2 below a parent of scale 4, `unit` is 4 and the local scale
    // becomes 0.5. Where `unit` is 0, no quotient exists and the old world value is taken as it
    // is.
    const Vec3 unit = WorldScale();
    for (int axis = 0; axis < 3; ++axis) {
      if (unit[axis] != 0) scale[axis] /= unit[axis];
    }
    SetLocalScale(scale);
    if (m_Rect) SetWidth(size.x), SetHeight(size.y);
    SetPosition(position);
  }
  // Comes last, so callbacks find the node in its final place. Between two shown parents nothing
  // flips and no callback runs.
  SceneAccess::Refresh(*this);
}

int Node::Index() const {
  const auto& siblings = m_Parent ? m_Parent->m_Children : m_Scene->tops;
  for (std::size_t i = 0; i < siblings.size(); ++i) {
    if (siblings[i].get() == this) return static_cast<int>(i);
  }
  // Reached by a destroyed node, which is no longer in any list.
  return 0;
}

void Node::SetIndex(int index) {
  if (IsGone()) return;
  auto& siblings = m_Parent ? m_Parent->m_Children : m_Scene->tops;
  const int old = Index();
  index = std::clamp(index, 0, static_cast<int>(siblings.size()) - 1);
  if (index == old) return;
  const auto from = siblings.begin() + old, to = siblings.begin() + index;
  // Shifts those in between by one. In A B C D, moving A to index 2 gives B C A D.
  if (old < index)
    std::rotate(from, from + 1, to + 1);
  else
    std::rotate(to, from, from + 1);
  SceneAccess::NoteChange(this);
}

Ref<Node> Node::Child(int index) const {
  if (index < 0 || index >= ChildCount()) return nullptr;
  return m_Children[static_cast<std::size_t>(index)].get();
}

std::vector<Ref<Node>> Node::Children() const {
  std::vector<Ref<Node>> children;
  children.reserve(m_Children.size());
  for (const auto& child : m_Children) children.emplace_back(child.get());
  return children;
}

bool Node::IsBelow(const Node* other) const {
  for (const Node* node = this; node; node = node->m_Parent) {
    if (node == other) return true;
  }
  return false;
}

Ref<Node> Node::Find(std::string_view path) const {
  const Node* node = this;
  while (!path.empty()) {
    const std::string_view part = path.substr(0, path.find('/'));
    // Drops the part and its slash; the last part has no slash, hence the limit.
    path.remove_prefix(std::min(path.size(), part.size() + 1));
    if (part.empty()) continue;
    // The first child of that name decides. If it lacks the rest of the path, a later sibling of
    // the same name is not tried. An empty path gives this node itself.
    const Node* match = nullptr;
    for (const auto& child : node->m_Children) {
      if (child->m_Name == part) {
        match = child.get();
        break;
      }
    }
    if (!match) return nullptr;
    node = match;
  }
  return const_cast<Node*>(node);
}

Ref<Node> Node::Need(std::string_view path) const {
  Ref<Node> node = Find(path);
  if (!node) Component::ReportMissing(*this, path, typeid(Node));
  return node;
}

Ref<Node> Node::FindByName(std::string_view name) const {
  if (m_Name == name) return const_cast<Node*>(this);
  for (const auto& child : m_Children) {
    if (Ref<Node> found = child->FindByName(name)) return found;
  }
  return nullptr;
}

std::string Node::Path() const {
  std::string path = m_Name;
  for (const Node* node = m_Parent; node; node = node->m_Parent) path = node->m_Name + "/" + path;
  return path;
}

Ref<Component> Node::Add(const ComponentClass& kind) {
  Component& component = SceneAccess::MakeComponent(*this, kind);
  SceneAccess::NoteChange(this);
  // On a shown node, creation and activation have run when Add returns. On a hidden one both wait
  // for Show.
  SceneAccess::Create(component);
  SceneAccess::Switch(component);
  return &component;
}

void Destroy(Node* node) {
  if (node && !node->IsGone()) SceneAccess::Destroy(*node);
}

void Destroy(Component* component) {
  if (component && !component->IsGone()) SceneAccess::Destroy(*component);
}

}  // namespace engine
