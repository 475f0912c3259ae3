/*
 * Draws 24 lines one unit wide and scans the middle row, measuring the runs of white.
 */
#include <gtest/gtest.h>

#include "tests/engine/render/Stage.h"

namespace engine {
namespace {

TEST(Lines, AreAsThickWhereverTheyLie) {
  constexpr int WIDTH = 2001, HEIGHT = 1125;  // one and a half pixels a design unit
  constexpr int FIRST = -600, STEP = 41, COUNT = 24;
  Stage stage(WIDTH, HEIGHT);
  for (int i = 0; i < COUNT; ++i) {
    // Steps of 41.1 units are 61.65 pixels, so the lines start at changing fractions of a pixel,
    // yet 1.5 pixels of width must come out as two.
    const float place = static_cast<float>(FIRST + i * STEP) + static_cast<float>(i) * 0.1f;
    Stage::AddArea(stage.canvas, {place, -300, 1, 600}, PALE);
  }
  stage.Draw();
  int thickness = 0, lines = 0;
  for (int x = 0; x < WIDTH; ++x) {
    if (stage.At(x, HEIGHT / 2) == PALE) {
      ++thickness;
    } else if (thickness > 0) {
      EXPECT_EQ(std::exchange(thickness, 0), 2) << "before " << x;
      ++lines;
    }
  }
  EXPECT_EQ(lines, COUNT);
}

}  // namespace
}  // namespace engine
