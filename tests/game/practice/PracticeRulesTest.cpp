/*
 * Checks the rules of practice that need no player and no tables: sorting menus, turning pages of
 * drops, gaining levels and limiting the items that shorten the time. Each test runs a list of
 * cases through plain values, so nothing has to be set up or put back.
 */
#include "game/practice/data/PracticeRules.h"

#include <gtest/gtest.h>

#include "game/practice/data/MFreePracticeMenu.h"

namespace game {
namespace {

using namespace PracticeRules;

TEST(PracticeRules, TiesBetweenMenusKeepTheirOrderInBothDirections) {
  const MFreePracticeMenuOne high{.Group = 1, .Order = 9, .RequiredTime = 60},
      low{.Group = 1, .Order = 5, .RequiredTime = 90}, other{.Group = 2, .RequiredTime = 60};
  for (const bool isAscending : {true, false}) {
    // Within group 1 the higher Order leads in both directions; just the comparison of groups
    // turns round. Likewise high and other tie at 60 seconds and keep their order, while 60
    // against 90 follows isAscending.
    EXPECT_LT(CompareMenuGroup(high, low, isAscending), 0);
    EXPECT_EQ(CompareMenuGroup(low, other, isAscending) < 0, isAscending);
    EXPECT_LT(CompareRequiredTime(high, other, isAscending), 0);
    EXPECT_EQ(CompareRequiredTime(other, low, isAscending) < 0, isAscending);
  }
}

TEST(PracticeRules, DropsTurnTheirPagesFromSevenOn) {
  // Six drops fill a page, so 7 make two pages and 13 make three. At second 6 the two have come
  // round to page 0, while the three stand on page 2. A single page does not fade, and no drops at
  // all give an alpha of 0.
  const std::tuple<int, float, int, float> cases[] = {
      {0, 3, 0, 0}, {6, 0, 0, 1},       {6, 2.5f, 0, 1}, {7, 0, 0, 0}, {7, 0.1f, 0, 0.5f},
      {7, 1, 0, 1}, {7, 2.4f, 0, 0.5f}, {7, 3, 1, 1},    {7, 6, 0, 1}, {13, 6, 2, 1}};
  for (const auto& [drops, seconds, page, alpha] : cases) {
    EXPECT_EQ(DropPageAt(seconds, drops).page, page) << drops << " at " << seconds;
    EXPECT_NEAR(DropPageAt(seconds, drops).alpha, alpha, 0.001) << drops << " at " << seconds;
  }
}

TEST(PracticeRules, TheLastLevelKeepsWhatIsLeft) {
  // A need of 0 marks the last level. From level 10, 350 pays 100 and then 150, which leaves 100
  // at level 12; of 9000 the remaining 8750 simply stay there.
  const auto needOf = [](int level) { return level == 10 ? 100 : level == 11 ? 150 : 0; };
  const std::tuple<float, int, float> cases[] = {
      {99, 10, 99}, {100, 11, 0}, {350, 12, 100}, {9000, 12, 8750}};
  for (const auto& [exp, level, rest] : cases) {
    EXPECT_EQ(StepLevels({10, exp}, needOf).level, level);
    EXPECT_EQ(StepLevels({10, exp}, needOf).exp, rest);
  }
}

TEST(PracticeRules, PicksCoverTheTimeAndNoMore) {
  using Counts = std::array<int, 2>;  // of a minute, and of ten
  // With 100 seconds left, two items of a minute cover the time, so five shrink to two and the
  // limit of the other item becomes 0. From {1, 1} the minute goes, since ten minutes are enough
  // alone; from {2, 1} the ten minutes go, since two minutes are enough.
  const std::tuple<int, Counts, Counts, Counts> cases[] = {
      // seconds left, picked, kept, limits
      {30, {0, 0}, {0, 0}, {1, 1}},   {100, {5, 0}, {2, 0}, {2, 0}}, {61, {2, 0}, {2, 0}, {2, 0}},
      {60, {2, 0}, {1, 0}, {1, 0}},   {100, {1, 1}, {0, 1}, {0, 1}}, {100, {2, 1}, {2, 0}, {2, 0}},
      {9000, {0, 0}, {0, 0}, {5, 5}},
  };
  for (const auto& [left, picked, kept, limits] : cases) {
    NumberPickerNodeGroup group([seconds = left] { return seconds; });
    // Five of each are at hand. At 9000 seconds even all of them, 3300 seconds, fall short, so the
    // limits are the stock itself.
    group.NodeList = {{1, 60, 5, picked[0]}, {2, 600, 5, picked[1]}};
    group.Update();
    const auto& nodes = group.NodeList;
    EXPECT_EQ((Counts{nodes[0].ItemCount, nodes[1].ItemCount}), kept) << left;
    EXPECT_EQ((Counts{group.Limit(nodes[0]), group.Limit(nodes[1])}), limits) << left;
  }
}

}  // namespace
}  // namespace game
