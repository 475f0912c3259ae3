// The screen that the game sees: one size for the whole run, whatever window shows it.
#pragma once

#include "engine/base/Geometry.h"

namespace engine::screen {

inline constexpr int DESIGN_WIDTH = 1334, DESIGN_HEIGHT = 750;

Vec2 Size();  // in pixels, as device::Facts() has it
// From the host, before the first scene; tests may change it later. All of the screen is safe then.
void SetSize(int width, int height);

// Pixels a design unit, where the whole design shows.
float DesignScale(Vec2 size = Size());

// What the game draws for a monitor of so many pixels: the same shape, between 4:3 and 13:6. A graphics card
// draws all lines of the monitor, up to 1,440; without one they are as few as the design needs.
Vec2 SizeFor(Vec2 monitor, bool hasCard);

}  // namespace engine::screen
