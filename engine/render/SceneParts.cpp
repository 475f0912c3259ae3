/*
 * Flattens the node tree into lists of parts, canvases, groups, masks and sortings that refer to
 * each other by index. Walk fills them depth first, and Update calls it only when the version of
 * the tree has changed. Group alphas, cameras and canvas scales are worked out on each Update, so
 * they follow changes that leave the tree as it is.
 */
#include "engine/render/SceneParts.h"

#include "engine/scene/SceneAccess.h"
#include "engine/scene/Scenes.h"

namespace engine {
namespace {

// Single bits, so that a class can have several roles: RENDERABLE with GRAPHIC is 1 + 128 = 129.
enum Role : unsigned {
  RENDERABLE = 1,
  CANVAS = 2,
  GROUP = 4,
  RECT_MASK = 8,
  PICTURE_MASK = 16,
  SORTING = 32,
  SPRITE_MASK = 64,
  GRAPHIC = 128,
};

// Asked once for each class: casts are too slow for thousands of components.
unsigned RolesOf(const Component& component) {
  static std::unordered_map<const ComponentClass*, unsigned> known;
  // A class without any role is remembered too, with 0, and Walk passes over its components
  // quickly.
  const auto [place, isNew] = known.try_emplace(SceneAccess::ClassOf(component), 0);
  if (isNew) {
    const auto role = [&](const void* cast, Role one) { place->second |= cast ? one : 0; };
    role(dynamic_cast<const Renderable*>(&component), RENDERABLE);
    role(dynamic_cast<const Graphic*>(&component), GRAPHIC);
    role(dynamic_cast<const Canvas*>(&component), CANVAS);
    role(dynamic_cast<const CanvasGroup*>(&component), GROUP);
    role(dynamic_cast<const RectMask*>(&component), RECT_MASK);
    role(dynamic_cast<const PictureMask*>(&component), PICTURE_MASK);
    role(dynamic_cast<const SortingGroup*>(&component), SORTING);
    role(dynamic_cast<const SpriteMask*>(&component), SPRITE_MASK);
  }
  return place->second;
}

}  // namespace

// `above` is a copy: what a node adds to it reaches its own parts and children, but not its
// siblings.
void SceneParts::Walk(Node& node, Above above) {
  if (!node.ActiveInTree()) return;
  const std::size_t first = parts.size();
  int ownMask = above.mask;
  bool onlyMasks = false;
  for (const auto& owned : node.Components()) {
    Component& component = *owned;
    const unsigned roles = RolesOf(component);
    if (roles == 0 || component.IsGone()) continue;
    if (roles & CANVAS) {  // one that is off keeps its parts from showing
      above.canvas = static_cast<int>(canvases.size());
      canvases.push_back({static_cast<Canvas*>(&component), &node});
    }
    if (!component.Enabled()) continue;
    if (roles & RENDERABLE) {
      parts.push_back({static_cast<Renderable*>(&component),
                       roles & GRAPHIC ? static_cast<Graphic*>(&component) : nullptr, &node});
    }
    if (roles & GROUP) {
      groups.push_back({above.group, static_cast<CanvasGroup*>(&component), &node});
      // A second group on the same node takes this one as its `above`, so the two nest in the
      // order of the components.
      above.group = static_cast<int>(groups.size()) - 1;
    }
    if (roles & SORTING) {
      sortings.push_back({above.sorting, static_cast<SortingGroup*>(&component), &node});
      above.sorting = static_cast<int>(sortings.size()) - 1;
    }
    if (roles & (RECT_MASK | PICTURE_MASK)) {
      masks.push_back({ownMask, &node, roles & RECT_MASK ? static_cast<RectMask*>(&component) : nullptr,
                       roles & PICTURE_MASK ? static_cast<PictureMask*>(&component) : nullptr});
      ownMask = static_cast<int>(masks.size()) - 1;
      if (const PictureMask* picture = masks.back().picture) onlyMasks = !picture->ShowsPicture();
    }
    if (roles & SPRITE_MASK) spriteMasks.push_back({-1, static_cast<SpriteMask*>(&component), &node});
  }
  // Done after the loop because a group or canvas may come after the renderable among the
  // components and still applies to it. Children are walked later, so from `first` on there are
  // only this node's parts.
  for (std::size_t i = first; i < parts.size(); ++i) {
    ScenePart& part = parts[i];
    part.canvas = above.canvas;
    part.group = above.group;
    part.mask = above.mask;  // masks cut what lies below their node
    part.sorting = above.sorting;
    part.onlyMasks = onlyMasks;
  }
  above.mask = ownMask;
  for (const auto& child : node.OwnedChildren()) Walk(*child, above);
}

void SceneParts::Update() {
  if (m_TreeVersion != SceneAccess::treeVersion) {
    m_TreeVersion = SceneAccess::treeVersion;
    parts.clear();
    canvases.clear();
    groups.clear();
    masks.clear();
    sortings.clear();
    spriteMasks.clear();
    for (const Ref<Node>& top : scenes::Tops()) Walk(*top, {});
  }
  groupAlpha.resize(groups.size());
  for (std::size_t i = 0; i < groups.size(); ++i) {
    const auto& group = groups[i];
    const bool isFree = group.above < 0 || group.component->IgnoresGroupsAbove();
    // Walk lists a group before those below it, so the alpha above is already known. Two nested
    // groups of 0.5 give 0.25 for the inner one, or 0.5 if it ignores groups above.
    groupAlpha[i] = group.component->Alpha() * (isFree ? 1 : groupAlpha[group.above]);
  }
  for (CanvasPart& canvas : canvases) {
    const Ref<Camera> camera = canvas.canvas->IsOn() ? canvas.canvas->GetCamera() : nullptr;
    canvas.camera = camera && camera->IsOn() ? camera.Get() : nullptr;
    if (!canvas.camera) continue;
    canvas.unit = canvas.canvas->ScaleFactor();
    // Column 1 of the matrix is the canvas's up axis in the world, and its length is the vertical
    // scale. With a unit of 2 and a length of 0.02, a world unit is 100 pixels. A canvas scaled to
    // nothing gets 100 as well, which avoids dividing by zero.
    const float size = glm::length(Vec3(canvas.node->WorldMatrix()[1]));
    canvas.worldUnit = size > 0 ? canvas.unit / size : 100;
  }
}

}  // namespace engine
