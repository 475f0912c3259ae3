// Layout on demand. Whatever changes marks the topmost group or fitter that it can affect; a reader settles
// only what stands above its own node, and the frame settles the rest. Widths come first, from the top down,
// then heights, since the height of a text depends on its width.
#include <algorithm>

#include "engine/base/Log.h"
#include "engine/host/Screen.h"
#include "engine/render/Camera.h"
#include "engine/scene/Frame.h"
#include "engine/scene/SceneAccess.h"
#include "engine/ui/Layout.h"
#include "engine/ui/LayoutMeasure.h"

namespace engine::layout {
namespace {

// In world units before the camera: the same for all canvases, and far enough for parts that stand ten units
// before their canvas.
constexpr float CANVAS_DISTANCE = 100;

struct Pending {
  std::vector<Ref<Node>> roots;
  bool canvases = false;
  bool settling = false;
  const Node* arranged = nullptr;  // whose tree is being arranged now
};
Pending& pending = *new Pending;

void Count() {
  if (!pending.settling) {
    LayoutHook::pending = static_cast<int>(pending.roots.size()) + (pending.canvases ? 1 : 0);
  }
}

bool HasParts(const Node& node) {
  return SceneAccess::LayoutPartsOf(node) > 0;
}

template <class T>
const T* PartOf(const Node& node) {
  for (const auto& component : node.Components()) {
    if (!component->Enabled() || component->IsGone()) continue;
    if (const T* part = dynamic_cast<const T*>(component.get())) return part;
  }
  return nullptr;
}

// The topmost node whose arrangement depends on this one; null when nothing arranges it or its children.
Node* RootOf(Node& node) {
  Node* root = nullptr;
  if (HasParts(node) && (PartOf<LayoutGroup>(node) || PartOf<SizeFitter>(node))) root = &node;
  Node* parent = SceneAccess::ParentOf(node);
  while (parent && HasParts(*parent) && PartOf<LayoutGroup>(*parent)) {
    root = parent;
    parent = SceneAccess::ParentOf(*parent);
  }
  return root;
}

void Changed(Node& node) {
  if (Node* root = RootOf(node)) {
    // What an arrangement changes in its own tree it has already taken into account.
    if (root == pending.arranged) return;
    const auto known = std::ranges::find_if(pending.roots.rbegin(), pending.roots.rend(),
                                            [root](const Ref<Node>& marked) { return marked.Get() == root; });
    if (known == pending.roots.rend()) pending.roots.emplace_back(root);
  }
  Count();
}

void Moved(Node&) {
  pending.canvases = true;
  Count();
}

// --- Canvases

void PlaceCanvas(Canvas& canvas) {
  Node* node = SceneAccess::NodeOf(canvas);
  if (!node || canvas.IsGone() || canvas.IsNested()) return;
  const Ref<Camera> camera = canvas.GetCamera();
  const float factor = canvas.ScaleFactor();
  const Vec2 pixels = camera ? camera->PixelArea().Size() : screen::Size();
  node->SetAnchorMin(Vec2(0.5f));
  node->SetAnchorMax(Vec2(0.5f));
  node->SetPivot(Vec2(0.5f));
  node->SetSizeDelta(pixels / factor);
  // Reading its matrix arms a node to tell of its next move.
  SceneAccess::Watch(*node);
  const Ref<Node> eye = camera ? camera->GetNode() : nullptr;
  if (!eye || pixels.y <= 0) {
    node->WorldMatrix();
    return;
  }

  const Rotation rotation = eye->WorldRotation();
  const float unit = factor * camera->HalfHeightAt(CANVAS_DISTANCE) * 2 / pixels.y;
  Node* parent = SceneAccess::ParentOf(*node);
  Vec3 scale(unit);
  if (parent) {
    const Vec3 above = parent->WorldScale();
    for (int axis = 0; axis < 3; ++axis) scale[axis] = above[axis] != 0 ? unit / above[axis] : unit;
  }
  node->SetWorldRotation(rotation);
  node->SetLocalScale(scale);
  node->SetPosition(eye->Position() + rotation * Vec3(0, 0, CANVAS_DISTANCE));
  SceneAccess::Watch(*eye);
  eye->WorldMatrix();
  node->WorldMatrix();
}

void PlaceCanvases() {
  // A canvas may stand below another one or carry a camera, so its place is told on until nothing moves.
  constexpr int MOST = 8;
  for (int pass = 0; pending.canvases && pass < MOST; ++pass) {
    pending.canvases = false;
    for (Canvas* canvas : Registered<Canvas>::All()) PlaceCanvas(*canvas);
  }
  pending.canvases = false;
}

// --- Groups

void ArrangeAlong(Node& node, int axis) {
  if (const SizeFitter* fitter = PartOf<SizeFitter>(node)) {
    if (axis == 0 ? fitter->FitsWidth() : fitter->FitsHeight()) OwnSize(node, axis);
  }
  const LayoutGroup* group = PartOf<LayoutGroup>(node);
  if (!group) return;
  group->Arrange(node, axis);
  ForEachPlaced(node, [axis](Node& child) {
    if (HasParts(child)) ArrangeAlong(child, axis);
  });
}

void ArrangeTree(Node& root) {
  pending.arranged = &root;
  ArrangeAlong(root, 0);
  ArrangeAlong(root, 1);
  pending.arranged = nullptr;
}

// Takes out the topmost marked root that `wanted` accepts.
template <class Wanted>
Ref<Node> TakeRoot(Wanted wanted) {
  std::erase_if(pending.roots, [](const Ref<Node>& root) { return !root; });
  auto best = pending.roots.end();
  for (auto root = pending.roots.begin(); root != pending.roots.end(); ++root) {
    if (!wanted(**root)) continue;
    if (best == pending.roots.end() || (*best)->IsBelow(*root)) best = root;
  }
  if (best == pending.roots.end()) return nullptr;
  Ref<Node> root = *best;
  pending.roots.erase(best);
  return root;
}

template <class Wanted>
void SettleWhere(Wanted wanted) {
  if (pending.settling) return;
  pending.settling = true;
  LayoutHook::pending = 0;
  if (pending.canvases) PlaceCanvases();
  // Groups whose sizes chase one another would never end.
  std::size_t left = 10000;
  while (Ref<Node> root = TakeRoot(wanted)) {
    ArrangeTree(*root);
    if (--left == 0) {
      LogOnce(LogLevel::WARNING, "the layout below " + root->Path() + " does not come to rest");
      break;
    }
  }
  pending.settling = false;
  Count();
}

void Settle(const Node& node) {
  SettleWhere([&node](const Node& root) { return node.IsBelow(&root); });
}

[[maybe_unused]] const bool HOOKED = [] {
  LayoutHook::settle = &Settle;
  LayoutHook::changed = &Changed;
  LayoutHook::moved = &Moved;
  return true;
}();

}  // namespace

void Mark(const Node* node) {
  if (!node) return;
  SceneAccess::NoteLayout(const_cast<Node&>(*node));
}

void MarkCanvases() {
  pending.canvases = true;
  Count();
}

void SettleAll() {
  if (LayoutHook::pending > 0) {
    SettleWhere([](const Node&) { return true; });
  }
}

ENGINE_IN_FRAME(LAYOUT, 10, SettleAll);

// --- Measuring

Vec2 ResolvedSize(const Node& node) {
  return node.Area().Size();
}

bool TakesPart(const Node& node) {
  if (!node.Active() || !node.HasRect()) return false;
  if (!HasParts(node)) return true;
  const LayoutElement* element = PartOf<LayoutElement>(node);
  return !element || !element->IgnoresLayout();
}

float PreferredAlong(const Node& node, int axis) {
  const LayoutElement* element = nullptr;
  const LayoutGroup* group = nullptr;
  if (HasParts(node)) {
    element = PartOf<LayoutElement>(node);
    group = PartOf<LayoutGroup>(node);
  }
  const float minimum = element ? element->MinimumSize()[axis] : -1;
  if (element && element->PreferredSize()[axis] >= 0)
    return std::max(element->PreferredSize()[axis], minimum);
  if (group) return std::max(group->ContentSize(node, axis), minimum);
  const Graphic* graphic = PartOf<Graphic>(node);
  if (graphic && graphic->GivesWay()) return std::max(graphic->PreferredSize()[axis], minimum);
  if (minimum >= 0) return minimum;
  const float picture = graphic ? graphic->PreferredSize()[axis] : 0;
  return picture > 0 ? picture : ResolvedSize(node)[axis];
}

float MinimumAlong(const Node& node, int axis) {
  if (HasParts(node)) {
    const LayoutElement* element = PartOf<LayoutElement>(node);
    if (element && element->MinimumSize()[axis] >= 0) return element->MinimumSize()[axis];
  }
  const Graphic* graphic = axis == 0 ? PartOf<Graphic>(node) : nullptr;
  return graphic && graphic->GivesWay() ? 0 : PreferredAlong(node, axis);
}

float OwnSize(Node& child, int axis) {
  if (HasParts(child)) {
    const SizeFitter* fitter = PartOf<SizeFitter>(child);
    if (fitter && (axis == 0 ? fitter->FitsWidth() : fitter->FitsHeight())) {
      const float size = PreferredAlong(child, axis);
      axis == 0 ? child.SetWidth(size) : child.SetHeight(size);
      return size;
    }
  }
  return ResolvedSize(child)[axis];
}

void PlaceAlong(Node& child, int axis, float start, float size) {
  // From the left and the upper edge, so that the parent may grow without moving what it has placed.
  const float edge = axis == 0 ? 0.0f : 1.0f;
  Vec2 low = child.AnchorMin(), high = child.AnchorMax(), delta = child.SizeDelta(),
       place = child.AnchoredPosition();
  const float pivot = child.Pivot()[axis];
  low[axis] = high[axis] = edge;
  delta[axis] = size;
  place[axis] = axis == 0 ? start + pivot * size : -start - (1 - pivot) * size;
  child.SetAnchorMin(low);
  child.SetAnchorMax(high);
  child.SetSizeDelta(delta);
  child.SetAnchoredPosition(place);
}

Vec2 PreferredSize(const Node& node) {
  const_cast<Node&>(node).SettleLayout();
  return {PreferredAlong(node, 0), PreferredAlong(node, 1)};
}

}  // namespace engine::layout
