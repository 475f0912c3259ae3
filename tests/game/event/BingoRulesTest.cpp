/*
 * Checks the arithmetic of the bingo screen: which lines a set of drawn prizes completes, in what
 * order new lines light up, and how the wheel turns to its slot.
 */
#include "game/event/data/BingoRules.h"

#include <gmock/gmock.h>

#include <cmath>
#include <set>

namespace game::bingo {
namespace {

TEST(BingoRules, LinesRunThroughTheFreeMiddle) {
  const struct {
    std::set<int> drawn;
    std::vector<int> lines;
  } CASES[] = {{{1}, {}},
               {{2, 1, 3}, {1}},
               {{8, 7}, {2}},
               {{2, 3, 5, 6}, {7, 8}},
               {{2, 8, 6, 4, 5}, {3, 4, 7}},
               {{1, 2, 3, 4, 5, 6, 7}, {1, 3, 5, 6, 7, 8}}};
  for (const auto& one : CASES)
    EXPECT_EQ(CompleteLines([&](int prize) { return one.drawn.contains(prize); }), one.lines);
}

TEST(BingoRules, NewLinesLightUpColumnsFirstAndNonsenseIsPassedOver) {
  EXPECT_THAT(NewLines({5}, {1, 9, 7, 5, 4, 0}), testing::ElementsAre(4, 1, 7));
}

TEST(BingoRules, TheWheelSlowsDownAndStopsInTheMiddleOfItsSlot) {
  for (const float start : {0.0f, 200.0f, 359.0f}) {
    const float stop = StopAngle(3, start);
    EXPECT_GE(stop - start, 540);
    EXPECT_FLOAT_EQ(std::fmod(stop, 360.0f), 203);
    EXPECT_LT(SlowedAngle(stop - 1, stop) - (stop - 1), SlowedAngle(start, stop) - start);
    // One degree short, a step must overshoot, or the wheel would creep towards its stop without
    // end.
    EXPECT_GT(SlowedAngle(stop - 1, stop), stop) << "it arrives";
  }
}

}  // namespace
}  // namespace game::bingo
