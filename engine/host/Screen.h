// The screen that the game sees: one size for the whole run, whatever window shows it.
#pragma once

#include "engine/base/Geometry.h"

namespace engine::screen {

inline constexpr int DESIGN_WIDTH = 1334, DESIGN_HEIGHT = 750;

Vec2 Size();  // in pixels, as device::Facts() has it
// From the host, before the first scene; tests may change it later. All of the screen is safe then.
void SetSize(int width, int height);

}  // namespace engine::screen
