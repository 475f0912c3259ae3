/*
 * Rules of the shop are asked directly, with terms written by hand and small tables made from CSV
 * text. The first three tests need no player, because the moment in question is an argument. The
 * later ones build on PlayerTest, since they read tables from MasterData, and one also depends on
 * the server version.
 */
#include <gtest/gtest.h>

#include "game/home/data/MMypageBg.h"
#include "game/shop/PriceTag.h"
#include "game/shop/data/BuyCount.h"
#include "game/shop/data/MPaymentSubscription.h"
#include "game/shop/data/TradeRules.h"
#include "game/shop/trade/TradeReward.h"
#include "game/util/Kinds.h"
#include "tests/game/player/PlayerTest.h"

namespace game {
namespace {

TEST(BuyCount, StaysWithinPurseAndLimit) {
  const struct {
    BuyCount terms;
    int most, after_plus_from_2;
  } cases[] = {{{4, 9, 0, 0}, 2, 2},  {{4, 99, 0, 0}, 24, 3}, {{4, 99, 3, 1}, 2, 2},
               {{4, 99, 3, 3}, 1, 1}, {{4, 3, 0, 0}, 1, 2},   {{2'000'000'000, 2'100'000'000, 0, 0}, 1, 2}};
  for (const auto& [terms, most, stepped] : cases) {
    EXPECT_EQ(terms.Most(), most) << terms.balance << " " << terms.limit;
    // The purse only refuses a step: with 3 coins at a price of 4, Most is 1, yet a count of 2
    // stays 2. The limit pulls the count down: with 3 of 3 bought it becomes 1. In the last case
    // three pieces would cost 6'000'000'000, more than 32 bits hold.
    EXPECT_EQ(terms.Stepped(2, 1), stepped) << terms.balance << " " << terms.limit;
    EXPECT_EQ(terms.Stepped(1, -1), 1);
  }
}

TEST(TradeRules, GoodsWithoutDatesEndWhenTheirCountBeginsAnew) {
  // Weeks turn on Monday at 05:00, months at midnight after their last day, and the end is one
  // second earlier. 2024 is a leap year, hence 29 February.
  const std::tuple<int, const char*, const char*> cases[] = {
      {TradeResetType::WEEK, "2024/03/11 04:30:00", "2024/03/11 04:59:59"},
      {TradeResetType::WEEK, "2024/03/11 05:00:00", "2024/03/18 04:59:59"},
      {TradeResetType::WEEK, "2024/03/17 23:00:00", "2024/03/18 04:59:59"},
      {TradeResetType::MONTH, "2024/01/31 12:00:00", "2024/01/31 23:59:59"},
      {TradeResetType::MONTH, "2024/02/15 12:00:00", "2024/02/29 23:59:59"},
      {TradeResetType::MONTH, "2024/12/02 12:00:00", "2024/12/31 23:59:59"},
      {TradeResetType::EVER, "2024/12/02 12:00:00", ""}};
  for (const auto& [reset, now, expected] : cases) {
    MTradeGroupOne group;
    group.limit_reset_type = reset;
    const std::optional<Date> end = trade::ShownEnd({}, group, Date(now));
    EXPECT_EQ(end ? end->ToFormattedString() : "", expected) << now;
  }
}

TEST(TradeRules, TheMiddleBlockOfGroupsStandsInTheOrderOfItsEnds) {
  const auto groups = MTradeGroup::Create(
      "id,end_date\n5000,2024/04/01\n1000,2024/06/01\n4999,2024/05/01\n2000,\n999,2024/09/01\n7,2024/03/"
      "01\n");
  std::vector<int> ids;
  for (const auto& group : trade::OpenGroups(*groups, Date("2024/03/01"))) ids.push_back(group->group_id);
  // Ids from 1000 to 4999 are ordered by their ends, with the endless 2000 in front. 999 and 5000
  // keep their places outside the block whatever their dates, and 7 is already over.
  EXPECT_EQ(ids, (std::vector{999, 2000, 4999, 1000, 5000}));
}

class TradeRewardTest : public PlayerTest {};

TEST_F(TradeRewardTest, BackgroundsCannotBeHadWhereOnlyStoriesUnlockThem) {
  MasterData::Get()->mMypageBg = MMypageBg::Create("id,bg_id\n7,60020\n");
  MTradeGoodsOne goods;
  // The 7 is the id of the table's row, not its bg_id of 60020.
  goods.dst_bg_id = 7;
  EXPECT_TRUE(TradeReward(goods).isKnown);
  ConstData::ServerVersion = ConstData::Version_1_20_00;
  EXPECT_FALSE(TradeReward(goods).isKnown);
}

class PriceTagTest : public PlayerTest {};

TEST_F(PriceTagTest, EachPassShowsItsOwnPrice) {
  MasterData::Get()->mPaymentSubscription = MPaymentSubscription::Create("id,money\n1,700\n2,350\n");
  MPaymentRecommendedOne entry;
  entry.Type = MPaymentRecommended::MPaymentRecommendedTypeSUBSC;
  // ListId selects the row: taking the first pass would show 700.
  entry.ListId = 2;
  EXPECT_EQ(PriceTag::OfRecommended(entry, true).price, 350);
}

}  // namespace
}  // namespace game
