/*
 * Checks rules behind the gacha show that need no screen: the bus and its passengers, the length
 * of a comment, the number of box draws and the spin of a wheel. Chance and time are handed in by
 * the tests, as scripted rolls and fixed frames, which makes each outcome repeatable.
 */
#include <gtest/gtest.h>

#include <array>
#include <deque>

#include "game/gacha/data/BoxRules.h"
#include "game/gacha/data/BusRules.h"
#include "game/gacha/data/CommentClock.h"
#include "game/gacha/data/WheelSpin.h"

namespace game {
namespace {

using Bus = BusRules::EBusType;
using Numbers = std::vector<int>;
constexpr float FRAME = 1.f / 30;

TEST(BusRules, RollsForTheBusAndThenForEachCoat) {
  struct Case {
    Numbers rarities;
    std::deque<int> rolls;
    Bus bus;
    Numbers shown;
  };
  // In the last case roll 1 brings the SSR bus and 40 lowers the 3 to 2. The first 4 stays without
  // a roll, 41 keeps the second, and 40 followed by 30 or 31 lowers the others to 2 and 3.
  for (Case one : {Case{{1, 2}, {}, Bus::NORMAL, {1, 2}}, Case{{4}, {70}, Bus::SSR, {4}},
                   Case{{4}, {71, 60}, Bus::SR, {3}}, Case{{4, 3}, {71, 61}, Bus::NORMAL, {2, 2}},
                   Case{{3, 3, 3}, {60, 40, 41}, Bus::SR, {3, 2, 3}},
                   Case{{4, 3, 4}, {71, 1, 30, 31}, Bus::SR, {2, 3, 3}},
                   Case{{3, 4, 4, 4, 4}, {1, 40, 41, 40, 30, 40, 31}, Bus::SSR, {2, 4, 4, 2, 3}}}) {
    SCOPED_TRACE(testing::PrintToString(one.rolls));
    const auto roll = [&](int, int) {
      // at() throws if a rule rolls more often than scripted; the check for empty rolls below
      // catches one that rolls too seldom.
      const int next = one.rolls.at(0);
      one.rolls.pop_front();
      return next;
    };
    EXPECT_EQ(BusRules::DecideBusType(one.rarities, roll), one.bus);
    EXPECT_EQ(BusRules::DecideChanceUp(one.rarities, one.bus, roll), one.shown);
    EXPECT_TRUE(one.rolls.empty());
  }
}

TEST(BusRules, TheBestBusPassesItsPassengersHomeIfThatIsOpen) {
  const auto first = [](int least, int) { return least; };
  const auto last = [](int, int most) { return most; };
  EXPECT_EQ(BusRules::ChooseTowns(Bus::NORMAL, 5, false, last), (Numbers{280, 265, 263, 248}));
  EXPECT_EQ(BusRules::ChooseTowns(Bus::SR, {}, true, last), (Numbers{420, 418, 414, 280, 265, 263}));
  EXPECT_EQ(BusRules::ChooseTowns(Bus::SSR, 2, false, first),
            (Numbers{118, 56, 76, 98, 122, 141, 149, 157, 153}));
  EXPECT_EQ(BusRules::ChooseTowns(Bus::SSR, 9, true, first).front(), 414);
  // Birthplace 9 leads to 414 only with the flag set. Without it the towns keep their plain order,
  // as for numbers that have no town.
  for (const int birthplace : {9, 10, -1})
    EXPECT_EQ(BusRules::ChooseTowns(Bus::SSR, birthplace, false, first),
              (Numbers{56, 76, 98, 118, 122, 141, 149, 157, 153}));
}

TEST(CommentClock, WaitsForTheVoiceAndForItsLeastTime) {
  // A voice of 1 second still leaves the comment up for 5, while one of 11 seconds holds it until
  // about 12.5.
  for (const auto& [voiceEnd, end, scale] : {std::tuple{1.f, 5.f, 1.f}, std::tuple{11.f, 12.5f, 1.088f}}) {
    CommentClock comment;
    while (!comment.IsOver()) {
      comment.Grow();
      comment.Pass(FRAME, comment.time > voiceEnd);
    }
    EXPECT_NEAR(comment.time, end, 0.1f);
    EXPECT_NEAR(comment.scale, scale, 0.002f);
  }
}

TEST(BoxRules, AsManyAsPossible) {
  constexpr int HIDDEN = 0;
  // Holding 257 pays for 25 draws of 10 but offers 20. Holding 105 pays for exactly 10 and offers
  // none, as does a single draw.
  for (const auto& [held, left, draws] : std::vector<std::array<int, 3>>{
           {95, 40, 9}, {105, 40, HIDDEN}, {257, 300, 20}, {257, 18, HIDDEN}, {30, 2, 2}, {15, 40, HIDDEN}})
    EXPECT_EQ(BoxRules::MostDraws(held, 10, left).value_or(HIDDEN), draws) << held << " " << left;
  EXPECT_FALSE(BoxRules::MostDraws(50, 0, 50));
}

TEST(WheelSpin, SlowsDownOntoItsPrize) {
  // Eight sectors of 45 degrees have their middles at 22.5 to 337.5; positions 0 and 9 fall back
  // to the nearest sector.
  for (const auto& [position, angle] : {std::pair{1, 22.5f}, {8, 337.5f}, {0, 22.5f}, {9, 337.5f}}) {
    WheelSpin spin(112.5f, position);
    int frames = 0;
    float before = 0;
    do {
      before = spin.Angle();
    } while (spin.Turn(FRAME) && ++frames < 1000);
    EXPECT_EQ(spin.Angle(), angle);
    // The last frame may move the wheel by 3 degrees at most, so it must not jump onto its prize.
    EXPECT_NEAR(before, angle, 3);
    EXPECT_NEAR(frames, 115, 25);
  }
}

}  // namespace
}  // namespace game
