// The shapes of picture masks, for touches: what a mask cuts off is not hit.
#pragma once

#include "engine/ui/Canvas.h"

namespace engine {

// Whether a mask's picture covers a point of its node's plane, by the same measure as in drawing.
bool CoversPoint(Graphic& picture, Vec2 point);

}  // namespace engine
