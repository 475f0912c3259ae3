/*
 * Checks two pieces of the result screen: how rewards are spread over pages of twelve slots, and
 * how gained experience is counted up level by level.
 */
#include <gtest/gtest.h>

#include "game/concert/data/LevelCounter.h"
#include "game/concert/result/RewardPages.h"

namespace game {
namespace {

// The first page keeps six slots for drops and six for first and boss rewards; further drops and
// the campaign's get pages of their own. With 5 firsts and 4 boss rewards one slot is left for the
// boss, so three of them are not shown.
TEST(RewardPagesTest, EachKindHasItsPlace) {
  struct Case {
    int drops, firsts, boss, campaign;
    const char* pages;  // o an ordinary slot, b the critic's, c a campaign's
  };
  const Case cases[] = {{0, 0, 0, 0, "............"},
                        {6, 2, 1, 0, "oooooooob..."},
                        {7, 0, 0, 0, "oooooo...... o..........."},
                        {18, 0, 0, 13, "oooooo...... oooooooooooo cccccccccccc c..........."},
                        {1, 5, 4, 0, "o.....ooooob"}};
  for (const Case& one : cases) {
    QuestReward reward;
    reward.m_Drop.resize(one.drops);
    reward.m_FirstReward.resize(one.firsts);
    reward.m_BossReward.resize(one.boss);
    reward.m_DropCampaign.resize(one.campaign);
    std::string pages;
    for (const RewardPage& page : RewardPagesOf(reward)) {
      if (!pages.empty()) pages += ' ';
      for (const auto& slot : page) pages += slot ? "obc"[slot->frame] : '.';
    }
    EXPECT_EQ(pages, one.pages);
  }
}

TEST(LevelCounterTest, ItCountsThroughLevelsAndStopsAtTheLast) {
  struct Case {
    float gained;
    int rises, level, missing, percent;
  };
  // From level 1 with 4 of 10; level 2 needs 20, level 3 would need 30 but is the last.
  const Case cases[] = {
      {0, 0, 1, 6, 40}, {5.5f, 0, 1, 1, 95}, {6, 1, 2, 20, 0}, {21, 1, 2, 5, 75}, {900, 2, 3, 0, 0}};
  for (const Case& one : cases) {
    LevelCounter counter({1, 4}, 3, [](int level) { return 10 * level; });
    // CountTo takes the whole gain, not a step, and rises one level per call, so it is called
    // again with the same number until it returns false.
    int rises = 0;
    while (counter.CountTo(one.gained)) ++rises;
    EXPECT_EQ(std::tuple(rises, counter.Level(), counter.Missing(), counter.Percent()),
              std::tuple(one.rises, one.level, one.missing, one.percent))
        << one.gained;
  }
  // A need of 0 must neither raise levels without end nor be divided by, so the share is simply 1.
  LevelCounter withoutNeed({1, 0}, 3, [](int) { return 0; });
  EXPECT_FALSE(withoutNeed.CountTo(5));
  EXPECT_EQ(withoutNeed.Share(), 1);
}

}  // namespace
}  // namespace game
