// The screen that the game sees: one size for the whole run, whatever window shows it.
#pragma once

#include "engine/base/Geometry.h"

namespace engine::screen {

inline constexpr int DESIGN_WIDTH = 1334, DESIGN_HEIGHT = 750;

Vec2 Size();                          // in pixels
void SetSize(int width, int height);  // from the host, before the first scene; tests may change it later

// The part without notches and round corners, in pixels from the lower left; all of the screen unless set.
Rect SafeArea();
void SetSafeArea(const Rect& area);
void ClearSafeArea();

}  // namespace engine::screen
