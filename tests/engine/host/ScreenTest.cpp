/*
 * Checks the drawing size chosen for a monitor, with and without a graphics card. The shape stays
 * between 4:3 and 13:6, and the lines are capped at 1440 with a card.
 */
#include "engine/host/Screen.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(Screen, TakesTheMonitorsShapeAndTheLinesThatCanBeDrawn) {
  // 5120 x 1440 is too wide, so 1440 lines get 1440 * 13 / 6 = 3120 columns. An unknown monitor of
  // 0 x 0 gets 1334 x 750.
  struct Case {
    Vec2 monitor, withCard, without;
  };
  const Case cases[] = {
      {{1920, 1080}, {1920, 1080}, {1334, 750}}, {{1366, 768}, {1366, 768}, {1334, 750}},
      {{3840, 2160}, {2560, 1440}, {1334, 750}}, {{1920, 1200}, {1920, 1200}, {1334, 834}},
      {{2560, 1080}, {2340, 1080}, {1625, 750}}, {{1280, 1024}, {1280, 960}, {1334, 1001}},
      {{1080, 1920}, {1080, 810}, {1334, 1001}}, {{5120, 1440}, {3120, 1440}, {1625, 750}},
      {{0, 0}, {1334, 750}, {1334, 750}},
  };
  for (const Case& one : cases) {
    EXPECT_EQ(screen::SizeFor(one.monitor, true), one.withCard) << one.monitor.x;
    EXPECT_EQ(screen::SizeFor(one.monitor, false), one.without) << one.monitor.x;
  }
}

}  // namespace
}  // namespace engine
