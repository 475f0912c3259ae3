/*
 * Checks how the rewards of skipped runs add up under a limit of experience, and which stars a
 * skip earns from the missions of its node.
 */
#include <gtest/gtest.h>

#include "game/quest/data/SkipStars.h"
#include "game/quest/detail/SkipTotal.h"

namespace game {
namespace {

using Item = QuestRewardItem;

TEST(SkipRulesTest, RunsAddUpToTheLastRank) {
  std::vector<QuestReward> runs(3);
  for (QuestReward& run : runs) {
    run.m_PlayerExp = 20;
    run.m_Drop = {Item::CreateItem(7, 2), Item::CreateMoney(100)};
  }
  runs[1].m_Drop.push_back(Item::CreateItem(8, 1));
  runs[0].m_Rank2Reward = {Item::CreateDia(5)};
  runs[2].m_Rank3Reward = {Item::CreateDia(10)};

  // The limit of 30 is used up in order and the runs themselves are cut: 20, then the 10 left,
  // then 0.
  const QuestReward total = SumUpRuns(runs, 30);
  EXPECT_EQ(runs[1].m_PlayerExp, 10);
  EXPECT_EQ(runs[2].m_PlayerExp, 0);
  EXPECT_EQ(total.m_PlayerExp, 30);
  ASSERT_EQ(total.m_Drop.size(), 3u);
  EXPECT_EQ(total.m_Drop[0].m_ItemNum, 6);
  EXPECT_EQ(total.m_Drop[1].m_Money, 300);
  // Rank 2 of the first run and rank 3 of the last both end up here, 5 + 10.
  ASSERT_EQ(total.m_Rank1Reward.size(), 1u);
  EXPECT_EQ(total.m_Rank1Reward[0].m_Dia, 15);
}

TEST(SkipRulesTest, ASkipEarnsWhatRankSAndItsFansReach) {
  const auto missions =
      MMainQuestMission::Create("id,mission_type,value\n1,1,4\n2,2,5000\n3,3,100\n4,1,5\n5,4,0\n");
  // Half of 6000 fans misses the 5000 of mission 2, which turns 7 into 3.
  const struct {
    std::array<int, 3> missions;
    float fans;
    int stars;
  } CASES[] = {{{1, 2, 3}, 0.5f, 3}, {{1, 2, 3}, 1, 7}, {{4, 5, 99}, 1, 0}};
  for (const auto& one : CASES) {
    MMainQuestArea::One node;
    node.skip_get_fan = 6000;
    node.mission = one.missions;
    EXPECT_EQ(StarsOfSkip(node, *missions, one.fans), one.stars);
  }
}

}  // namespace
}  // namespace game
