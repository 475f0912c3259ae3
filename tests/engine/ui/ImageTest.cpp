/*
 * Draws images in their filled and tiled modes and reads single pixels back.
 */
#include "engine/ui/Image.h"

#include <gtest/gtest.h>

#include "tests/engine/render/Stage.h"

namespace engine {
namespace {

TEST(Images, GaugesShowTheirAmount) {
  Stage stage;
  const Ref<Image> gauge = Stage::AddArea(stage.canvas, {-50, -50, 100, 100}, GREEN);
  gauge->SetMode(Image::Mode::FILLED);
  // Going from 70 to 30 shows that a gauge also shrinks: the pixel at 50 turns from green to
  // black.
  for (const int amount : {0, 70, 30, 100}) {
    gauge->SetFillAmount(static_cast<float>(amount) / 100);
    stage.Draw();
    for (const int x : {10, 50, 90})
      EXPECT_EQ(stage.At(667 - 50 + x, 375), x < amount ? GREEN : BLACK) << amount;
  }
}

TEST(Images, TilesOfAnEndlessStripAreLeftOut) {
  Stage stage;
  Stage::AddArea(stage.canvas, {0, 0, 1e9f, 1e-4f}, GREEN)->SetMode(Image::Mode::TILED);
  stage.Draw();
  EXPECT_EQ(stage.At(667, 375), BLACK);
}

}  // namespace
}  // namespace engine
