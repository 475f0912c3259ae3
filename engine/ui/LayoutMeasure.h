// What layout groups need to measure and place their children. Axis 0 is x, 1 is y.
#pragma once

#include "engine/scene/Node.h"

namespace engine::layout {

Vec2 ResolvedSize(const Node& node);
bool TakesPart(const Node& node);                  // shown, with a rectangle, and not told to ignore layout
float OwnSize(Node& child, int axis);              // its own, after its fitter has had its way
float PreferredAlong(const Node& node, int axis);  // what its content wants
float MinimumAlong(const Node& node, int axis);    // what it may be squeezed to
// `start` counts from the parent's left or upper edge.
void PlaceAlong(Node& child, int axis, float start, float size);

template <class Visit>
void ForEachPlaced(const Node& group, Visit visit) {
  for (const auto& child : group.OwnedChildren()) {
    if (TakesPart(*child)) visit(*child);
  }
}

}  // namespace engine::layout
