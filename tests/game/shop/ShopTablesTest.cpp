/*
 * Tables of the shop are made from CSV text and asked what they offer at noon on 10 May 2024.
 * Player answers their questions about campaigns, ranks and purchases with fixed functions, so no
 * game state is needed. Where time matters, the calendar has to be set before the table is asked.
 */
#include <gtest/gtest.h>

#include "game/shop/data/MPayment.h"
#include "game/shop/data/MPaymentItem.h"
#include "game/shop/data/MPaymentOmake.h"
#include "game/shop/data/MPaymentSubscriptionBenefit.h"
#include "tests/game/Calendar.h"

namespace game {
namespace {

ShopPlayer Player() {
  ShopPlayer player;
  player.game_start_time = CalendarTime("2024/05/01 12:00:00");
  // Campaign 1 is the only one known; -1 stands for the others, just as 0 below stands for a rank
  // that was never reached.
  player.CheckCampaign = [](int id) { return id == 1 ? CalendarTime("2024/05/08 12:00:00") : -1; };
  player.GetRankUpTime = [](int rank) { return rank == 10 ? CalendarTime("2024/05/10 09:00:00") : 0; };
  player.GetItemShop = [](int id) { return ShopPurchases{9, 4, id}; };
  return player;
}

TEST(MPayment, EndsWithTheFirstRuleThatApplies) {
  SetCalendar("2024/05/10 12:00:00");
  // An end_date goes before n, and n before the campaign. With n the end is so many days after the
  // start of the game: 1 May and 9 days give 10 May 12:00. Campaign 1 adds its days to 8 May. The
  // very second of the end still counts.
  const std::tuple<const char*, const char*, bool> cases[] = {
      {",,,,", "", true},
      {",2024/05/10 12:00:00,1,,", "2024/05/10 12:00:00", true},
      {",2024/05/10 11:59:59,99,,", "2024/05/10 11:59:59", false},
      {"2024/05/10 12:00:00,,9,1,1", "2024/05/10 12:00:00", true},
      {"2024/05/10 12:00:01,,,,", "", false},
      {",,8,,", "2024/05/09 12:00:00", false},
      {",,,1,2", "2024/05/10 12:00:00", true},
      {",,,9,2", "2000/01/01 00:00:00", false},
      {",,,9,0", "", true},
  };
  for (const auto& [fields, end, isValid] : cases) {
    const auto packs =
        MPayment::Create(Format("id,start_date,end_date,n,campaign_id,campaign_limit_n\n1,{0}\n", fields));
    const std::optional<Date> found = packs->Get("1")->EndDate(Player());
    EXPECT_EQ(found ? found->ToFormattedString() : "", end) << fields;
    EXPECT_EQ(packs->GetDict(Player()).size(), isValid ? 1u : 0u) << fields;
  }
}

TEST(MPaymentItem, OffersWhatIsLeft) {
  SetCalendar("2024/05/10 12:00:00");
  const auto goods = MPaymentItem::Create(
      "id,place,buy_limit,reset_month,reset_day,rank,rank_n,end_date\n"
      "1,1,9,,,,,\n2,1,8,,,,,\n3,1,4,1,,,,\n4,1,3,1,,,,\n5,1,4,,1,,,\n6,1,6,,1,,,\n7,1,8,2,2,,,\n8,1,0,,,,,\n"
      "9,2,,,,10,3,\n10,2,,,,10,2,\n11,2,,,,12,48,\n12,2,,,,,,2024/05/01\n");
  // A thing stays while its count is not above the limit: 9 in all against 9 and 8, 4 by the month
  // against 4 and 3, the id itself by the day. A reset of 2 counts as none, so 7 fails with 9
  // against 8. Limit 0 means no limit.
  EXPECT_EQ(goods->GetType(1, Player()), (std::vector{1, 3, 6, 8}));
  // Rank 10 was reached at 09:00, so three hours last until exactly noon, and two are over.
  EXPECT_EQ(goods->GetType(2, Player()), (std::vector{9}));
  // A rank must lie above the old one and not above the new. From 9 to 15 both ranks qualify and
  // the higher one, 12, wins.
  const std::tuple<int, int, int> ranks[] = {{9, 15, 11}, {9, 11, 9}, {12, 15, 0}, {12, 12, 0}};
  for (const auto& [before, after, id] : ranks) {
    const Row<MPaymentItem::One> offer = goods->CheckGuideToShop(before, after);
    EXPECT_EQ(offer ? offer->id : 0, id) << before << " " << after;
  }
}

TEST(MPaymentOmake, TellsJewelsFromOtherThings) {
  const auto gifts = MPaymentOmake::Create(
      "id,payment_id,dia,item_id,item_num\n1,1,50,,3\n2,1,20,,\n3,2,50,,\n4,2,,1001,1\n5,,9,,\n");
  // Pack 1 adds 50 and 20, and its item_num without an item does not matter. An unknown or empty
  // id finds nothing, not even the row without a payment_id.
  const std::tuple<const char*, bool, int> packs[] = {
      {"1", true, 70}, {"2", false, 50}, {"3", true, 0}, {"", true, 0}};
  for (const auto& [id, isJewelsOnly, jewels] : packs) {
    EXPECT_EQ(gifts->CheckFreeDiaOnly(id), isJewelsOnly) << id;
    EXPECT_EQ(gifts->GetDia(id), jewels) << id;
  }
}

TEST(MPaymentSubscriptionBenefit, FollowsTheVersionOfThePass) {
  SetCalendar("2024/05/10 12:00:00");
  // Turns an id into that many seconds after midnight, and 0 into no date at all.
  SetReleaseDates([](int id) { return id ? std::optional(Date("2024/05/10").operator+(id)) : std::nullopt; });
  const auto versions =
      MPaymentSubscriptionVersion::Create("id,start_date,end_date\n1,0,43199\n2,43200,43200\n");
  // The dates were already looked up while the table was made, so the function can be taken away
  // before they are used.
  SetReleaseDates(nullptr);
  const auto benefits = MPaymentSubscriptionBenefit::Create("id,version_id\n1,0\n2,1\n3,2\n4,3\n");
  // Without a table of versions, 0 and 1 are valid. With one, only a listed version in its time
  // is: version 1 ended at 11:59:59, and version 2 lasts for the single second of noon.
  const std::tuple<int, bool, bool> cases[] = {
      {1, true, false}, {2, true, false}, {3, false, true}, {4, false, false}};
  for (const auto& [id, without, with] : cases) {
    EXPECT_EQ(benefits->Get(id)->IsValid(nullptr), without) << id;
    EXPECT_EQ(benefits->Get(id)->IsValid(versions), with) << id;
  }
}

}  // namespace
}  // namespace game
