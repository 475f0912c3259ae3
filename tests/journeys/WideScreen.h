// A phone that is wider than the design and has no notch. Journeys on it show what reaches its edges.
#pragma once

#include "engine/host/Screen.h"

namespace game {

struct WideScreen {
  WideScreen() { engine::screen::SetSize(1624, 750); }
  ~WideScreen() { engine::screen::SetSize(engine::screen::DESIGN_WIDTH, engine::screen::DESIGN_HEIGHT); }
};

}  // namespace game
