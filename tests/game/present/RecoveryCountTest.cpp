/*
 * Checks how presses of plus, minus and most move the number of recovery items, and which answer
 * each press gives when the stock or the LP cap stands in the way.
 */
#include "game/present/data/RecoveryCount.h"

#include <gtest/gtest.h>

namespace game {
namespace {

using Answer = RecoveryCount::Answer;

TEST(RecoveryCountTest, ItStaysWithinWhatIsHeldAndWhatFits) {
  struct Case {
    int lp, held, price, heal;
    const char* presses;  // M: the most
    Answer last;
    int count, uses;
  };
  // The count moves in steps of the price: 170 held at 50 each allow 150, which is 3 uses. From
  // 850 LP at 30 each, Max stops at 2 uses, but single presses go on to 4, which makes 970; a
  // fifth would make 1000, above the cap of 999. A price of 0 must still give one use.
  const Case cases[] = {
      {10, 120, 50, 60, "+", Answer::DONE, 100, 2},     {10, 120, 50, 60, "++", Answer::TOO_MANY, 100, 2},
      {10, 120, 50, 60, "+--", Answer::TOO_FEW, 50, 1}, {10, 170, 50, 60, "M", Answer::DONE, 150, 3},
      {850, 10, 1, 30, "M", Answer::DONE, 2, 2},        {850, 10, 1, 30, "M+++", Answer::TOO_MUCH_LP, 4, 4},
      {880, 1, 1, 50, "M", Answer::TOO_MANY, 1, 1},     {900, 9, 1, 20, "M", Answer::NOTHING, 1, 1},
      {0, 9, 0, 0, "M", Answer::TOO_MANY, 1, 1}};
  for (const Case& one : cases) {
    RecoveryCount count{.UseMax = one.held, .StepNum = one.price, .HealValue = one.heal, .LpCap = 999};
    Answer last{};
    for (const char press : std::string_view(one.presses))
      last = press == 'M' ? count.Max(one.lp) : count.Sum(press == '+' ? 1 : -1, one.lp);
    EXPECT_EQ(std::tuple(last, count.UseNum, count.Uses()), std::tuple(one.last, one.count, one.uses))
        << one.lp << one.presses;
  }
}

}  // namespace
}  // namespace game
