/*
 * Checks how point rewards are ordered by a player's points and how the rows of one ranking tier
 * are summed up into items, coins and a title.
 */
#include "game/event/data/EventPrize.h"

#include <gtest/gtest.h>

namespace game {
namespace {

TEST(EventPrizeTest, TheRewardReachedLastComesFirst) {
  const auto table = MEventPointReward::Create("id,event_id,point\n1,1,100\n2,1,200\n3,1,200\n4,1,400\n");
  // With 200 points both 2 and 3 are reached: the later one leads, 4 follows and the rows before
  // it go last. With nothing reached, or nothing left to reach, the table order stays.
  const std::pair<int, std::vector<int>> cases[] = {
      {50, {1, 2, 3, 4}}, {200, {3, 4, 1, 2}}, {400, {1, 2, 3, 4}}};
  for (const auto& [points, wanted] : cases) {
    std::vector<int> ids;
    for (const auto& reward : InOrderOfInterest(table->GetList(1), points)) ids.push_back(reward->reward_id);
    EXPECT_EQ(ids, wanted) << points;
  }
}

TEST(EventPrizeTest, ATierShowsEachCardOnceAndNoCoinsBesideATitle) {
  const auto table = MEventRankingReward::Create(
      "id,event_id,ranking_upper,ranking_lower,money,dia,card_id,achievement_id\n"
      "1,1,1,1,500,,,\n2,1,1,1,,30,,\n3,1,1,1,,,7,\n4,1,1,1,,,7,\n"
      "5,1,2,9,500,,,\n6,1,2,9,,,,40\n");
  const auto tiers = table->GetGroup(1, 0);
  const TierPrizes first(tiers[0].m_List), second(tiers[1].m_List);
  // Rows 3 and 4 give the same card, so it stands once with a count of 2.
  EXPECT_EQ(first.items, (std::vector<EventPrize>{{ItemType::CARD, 7, 2}, {ItemType::DIA, 0, 30}}));
  EXPECT_EQ(first.coins.size(), 1u);
  EXPECT_EQ(second.title, 40);
  EXPECT_TRUE(second.coins.empty());
}

}  // namespace
}  // namespace game
