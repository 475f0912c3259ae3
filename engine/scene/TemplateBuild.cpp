// Copies of templates and of live nodes: everything is made and filled in first, then the callbacks come.
#include "engine/base/Log.h"
#include "engine/scene/TemplateData.h"

namespace engine {
namespace {

// Writes the plan into a fresh node. The layer is the plan's own, else that of the given parent,
// else 0, so a parent must be shaped before its children.
void Shape(Node& node, const NodePlan& plan, const Node* parent) {
  node.SetTag(plan.tag);
  node.SetLayer(plan.layer >= 0 ? plan.layer : parent ? parent->Layer() : 0);
  SceneAccess::SetActiveFlag(node, plan.active);
  SceneAccess::SetTurn(node, plan.angles, plan.rotation);
  node.SetLocalScale(plan.scale);
  if (SceneAccess::RectData* rect = SceneAccess::RectOf(node)) {
    *rect = plan.rect;
    // With a rectangle, x and y follow from its anchors; only z is taken from the position.
    node.SetLocalZ(plan.position.z);
  } else {
    node.SetLocalPosition(plan.position);
  }
}

void TakeSize(const SizePlan& plan, Component& component, const NodePlan& place) {
  plan.takeSize->call(component, 0);
  Node& node = *component.GetNode();
  // The size has just changed, so the place is worked out again as in PlaceByGrip. With a left
  // anchor, pivot 0.5, at 10 and a width of 200, x becomes 10 + 0.5 * 200 = 110, which keeps the
  // left edge at 10.
  node.SetAnchoredPosition(place.at + (place.rect.pivot - place.Grip()) * node.SizeDelta());
}

Ref<Node> Build(const Template& original, Node* parent) {
  if (parent && parent->IsGone()) return nullptr;
  std::vector<Node*> nodes;
  nodes.reserve(original.nodes.size());
  for (const NodePlan& plan : original.nodes) {
    // Plans name only earlier nodes as parents, so the entry is already there. -1 means the parent
    // given by the caller.
    Node* above = plan.parent >= 0 ? nodes[static_cast<std::size_t>(plan.parent)] : parent;
    Node& node = SceneAccess::MakeNode(plan.name, above, plan.hasRect);
    // The top node gets no parent here: without a layer of its own it takes 0, not the layer of
    // the node it is put below.
    Shape(node, plan, plan.parent >= 0 ? above : nullptr);
    nodes.push_back(&node);
  }
  std::vector<Component*> components;
  components.reserve(original.components.size());
  for (const ComponentPlan& plan : original.components) {
    Component& component =
        SceneAccess::MakeComponent(*nodes[static_cast<std::size_t>(plan.node)], *plan.kind);
    SceneAccess::SetEnabledFlag(component, plan.enabled);
    components.push_back(&component);
  }
  const std::span<Node* const> all(nodes);
  for (const FieldPlan& plan : original.fields) {
    // References count from the scope on: with scope 3, the first target is nodes[3].
    const FieldTargets targets{all.subspan(static_cast<std::size_t>(plan.scope))};
    Component& component = *components[static_cast<std::size_t>(plan.component)];
    // A field that throws is reported and left, and the remaining ones are still set.
    SceneAccess::Guard(component, "an authored field",
                       [&] { plan.field->Set(component, plan.value, targets); });
  }
  // Comes after all fields, since the size depends on the picture they have set.
  for (const SizePlan& plan : original.sizes) {
    const auto place = static_cast<std::size_t>(plan.component);
    TakeSize(plan, *components[place],
             original.nodes[static_cast<std::size_t>(original.components[place].node)]);
  }
  // Only now do callbacks run, so they find every node, reference and size in place.
  SceneAccess::Refresh(*nodes.front());
  return nodes.front();
}

void CollectNodes(Node& node, int parent, Template& copy, std::vector<Node*>& nodes) {
  // Must be filled in before the recursion below, which grows the list and may leave this
  // reference dangling.
  NodePlan& plan = copy.nodes.emplace_back();
  plan.name = node.Name();
  plan.tag = node.Tag();
  plan.parent = parent;
  plan.layer = node.Layer();
  plan.active = node.Active();
  plan.position = node.LocalPosition();
  plan.angles = node.LocalAngles();
  plan.rotation = node.LocalRotation();
  plan.scale = node.LocalScale();
  if (const SceneAccess::RectData* rect = SceneAccess::RectOf(node)) {
    plan.hasRect = true;
    plan.rect = *rect;
  }
  // Taken before the node is added, so it is the node's own place. Parents come before their
  // children, as Build needs.
  const int index = static_cast<int>(nodes.size());
  nodes.push_back(&node);
  for (const auto& child : node.OwnedChildren()) CollectNodes(*child, index, copy, nodes);
}

// The present look of a live node, as a template of its own.
Template Take(Node& original) {
  Template copy;
  // Brings pending layout up to date first, so that the copied rectangles are the present ones.
  original.SettleLayout();
  std::vector<Node*> nodes;
  CollectNodes(original, -1, copy, nodes);
  std::unordered_map<const Node*, int> indices;
  // The size before each insertion gives 0, 1, 2 and so on, the same places as in the list of
  // nodes.
  for (Node* node : nodes) indices.emplace(node, static_cast<int>(indices.size()));
  const FieldTargets targets{nodes, &indices};
  for (const Node* node : nodes) {
    for (const auto& component : node->Components()) {
      const ComponentClass& kind = *SceneAccess::ClassOf(*component);
      const int place = static_cast<int>(copy.components.size());
      copy.components.push_back({indices[node], &kind, component->Enabled()});
      for (const auto& field : kind.Described().Fields()) {
        // Scope 0, as references count from the top of the copy. No size plans are made, so a copy
        // keeps its present size.
        copy.fields.push_back({place, field.get(), field->Get(*component, targets), 0});
      }
    }
  }
  return copy;
}

}  // namespace

Vec2 NodePlan::Grip() const {
  // Anchors that meet give their own fraction, stretched ones the middle: 0 to 0 gives 0, 0 to 1
  // gives 0.5.
  const auto along = [](float low, float high) { return low == high ? low : 0.5f; };
  return {along(rect.anchorMin.x, rect.anchorMax.x), along(rect.anchorMin.y, rect.anchorMax.y)};
}

Ref<Node> Instantiate(const TemplatePtr& original, Node* parent) {
  return original ? Build(*original, parent) : nullptr;
}

Ref<Node> Clone(Node* original) {
  return original ? Clone(original, original->Parent()) : nullptr;
}

Ref<Node> Clone(Node* original, Node* parent) {
  if (!original || original->IsGone()) return nullptr;
  // The plan is complete before anything is built, so a copy may even go below its own original.
  return Build(Take(*original), parent);
}

}  // namespace engine
