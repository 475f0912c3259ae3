/*
 * Checks the gacha tables on small CSV texts: what goods cost and how many draws they give, and
 * how points, bonus steps, boxes, bags and backgrounds are found. A test creates its tables from
 * text and, where prices or rates lie in another table, joins them with Link before asking. Many
 * rows are there only to be left out, or to show what an absent value turns into.
 */
#include <gtest/gtest.h>

#include "game/card/data/CardRarity.h"
#include "game/gacha/data/MBoxGachaDrop.h"
#include "game/gacha/data/MGachaBg.h"
#include "game/gacha/data/MGachaCase.h"
#include "game/gacha/data/MGachaGoods.h"
#include "game/gacha/data/MGachaOmake.h"
#include "game/gacha/data/MItemGachaGroup.h"
#include "tests/game/Calendar.h"

namespace game {
namespace {

TEST(MGachaGoods, KnowWhatTheyCost) {
  const auto goods = MGachaGoods::Create(
      "id,lot_count,lot_count_type,price_rm,price_mc,price_fp,ticket_item_id,ticket_item_qty,gacha_type\n"
      "1,1,0,,150,,,,0\n2,1,0,,,,,,1\n3,1,0,,,,4001,1,0\n4,1,0,,,,4999,1,0\n"
      "5,,1,,,,,,0\n6,,1,,,,,,0\n7,,1,,,,,,0\n8,,1,,,,,,0\n9,10,0,300,,200,,,0\n10,10,0,300,150,,,,0\n");
  const auto maxima = MGachaMax::Create(
      "id,gacha_id,multiple,lower_limit,upper_limit,price_rm,price_mc,ticket_item_id,ticket_item_qty\n"
      "1,5,1,1,10,,30,,\n2,6,1,1,10,150,,,\n3,7,0,1,10,,30,,\n4,8,2,0,50,,30,4001,3\n");
  goods->Link(maxima, *MItem::Create("id,icon\n4001,\n"));
  // The purse holds 100 for price_rm, 215 for price_mc, 200 for price_fp and 7 of item 4001.
  const GachaPurse purse{100, 215, 200, [](int item_id) { return item_id == 4001 ? 7 : 0; }};

  // Goods 5 turn 215 into 7 draws of 30, for 210. Goods 8 take 3 tickets at a time: 7 tickets pay
  // twice, times multiple 2 makes 4 draws for 6 tickets, and price_mc is passed over. Goods 6
  // cannot pay 150 even once, so the lower limit of 1 is shown but cannot be run.
  const std::tuple<int, int, int, bool, const char*> cases[] = {
      {1, 1, 150, true, "common_2"},
      {2, 1, 0, true, "common_3"},   // friends' draws are never free ones
      {3, 1, 1, true, "item_4001"},  //
      {4, 1, 0, true, ""},           // nobody can hold such a ticket
      {5, 7, 210, true, "common_2"},
      {6, 1, 150, false, "common_2"},  // at least one, paid or not
      {7, 1, 0, true, ""},
      {8, 4, 6, true, "item_4001"},
      {9, 10, 200, true, "common_3"},    // for friend points
      {10, 10, 300, false, "common_2"},  // for paid jewels, however many others there are
  };
  for (const auto& [id, count, price, isRunnable, icon] : cases) {
    const MGachaGoods::One& one = *goods->Get(id);
    EXPECT_EQ(one.LotCount(purse), count) << id;
    EXPECT_EQ(one.Price(purse), price) << id;
    EXPECT_EQ(one.IsRunnable(purse), isRunnable) << id;
    EXPECT_EQ(one.IconAddress(purse), icon) << id;
  }
  // 10000 would pay for 66 draws, but upper_limit stops at 10.
  EXPECT_EQ(goods->Get(6)->LotCount({10000}), 10);
  // Linking again replaces the maxima joined before.
  goods->Link(nullptr, *MItem::Create("id\n"));
  EXPECT_EQ(goods->Get(5)->LotCount(purse), 0) << "older data has no maxima";
}

TEST(MGachaCase, SellsCardsForPoints) {
  const auto cases = MGachaCase::Create("id,trade_type,m_point\n1,0,100\n2,0,-5\n3,1,100\n4,9,100\n");
  cases->Link(*MGachaTrade::Create("id,ssr_rate,sr_rate,r_rate\n1,300,200,50\n"));
  // Type 0 sells at m_point, with a negative one taken as 0; other types are ids of trade rows. A
  // missing trade row (9), a rarity without a rate (N) and a missing case (5) all give 0.
  const std::tuple<int, int, int> prices[] = {{1, CardRarity::N, 100},  {2, CardRarity::SSR, 0},
                                              {3, CardRarity::SR, 200}, {3, CardRarity::N, 0},
                                              {4, CardRarity::SSR, 0},  {5, CardRarity::SSR, 0}};
  for (const auto& [id, rarity, price] : prices) EXPECT_EQ(cases->GetPointGage(id, rarity), price) << id;
}

TEST(MGachaOmake, JoinsTheStepsOfGoodsAndGroups) {
  const auto goods = MGachaGoods::Create("id,gacha_id,omake_group_id\n10,1,5\n11,1,\n12,2,5\n");
  // Here gacha_id holds an id of goods. Goods 10 own rows 1 and 2 and reach 3 and 4 through group
  // 5, while row 5 belongs to nobody.
  const auto omake = MGachaOmake::Create(
      "id,gacha_id,omake_group_id,step_order\n1,10,,2\n2,10,,1\n3,,5,3\n4,,5,1\n5,,,1\n6,11,,1\n");
  const auto idsOf = [](const auto& rows) {
    std::vector<int> ids;
    for (const auto& row : rows) ids.push_back(row->id);
    return ids;
  };
  // The goods' own steps come before those of the group, each part by step_order. For a whole
  // case, below, the group's come first.
  EXPECT_EQ(idsOf(omake->Get(10, *goods)), (std::vector{2, 1, 4, 3}));
  EXPECT_EQ(idsOf(omake->Get(11, *goods)), (std::vector{6}));
  EXPECT_EQ(idsOf(omake->GetByGachaCase(1, *goods)), (std::vector{4, 3, 2, 1, 6}));
  EXPECT_EQ(omake->GetLastStep(10, *goods), 3);
  // KeyedTable::Get finds a row by its own id, unlike the Get that takes goods.
  EXPECT_TRUE(omake->IsLastStep(*omake->KeyedTable::Get(3), *goods));
  EXPECT_FALSE(omake->IsLastStep(*omake->KeyedTable::Get(1), *goods)) << "the group goes on";
  EXPECT_FALSE(omake->IsLastStep(*omake->KeyedTable::Get(5), *goods));
}

TEST(MBoxGachaDrop, LeadsToTheNextBox) {
  const auto prizes = MBoxGachaDrop::Create(
      "id,event_id,box_order,required_items_flag\n1,3,1,0\n2,3,1,1\n3,3,1,2\n4,3,2,0\n");
  std::vector<int> order;
  for (const auto& prize : prizes->GetList(3, 1)) order.push_back(prize->prize_id);
  EXPECT_EQ(order, (std::vector{3, 2, 1}));
  // The answer is the required prize with the highest flag that is still left. Once 2 and 3 are
  // both gone it goes back to 3, not to 0.
  const std::pair<std::vector<int>, int> left[] = {{{1, 2, 3}, 3}, {{1, 2}, 2}, {{1}, 3}};
  for (const auto& [ids, expected] : left) {
    const auto remains = [&ids](int id) { return static_cast<int>(std::ranges::count(ids, id)); };
    EXPECT_EQ(prizes->GetRequiredItem(3, 1, remains), expected);
  }
  // Box 2 has no required prize, so the answer is 0 even without a function to count by.
  EXPECT_EQ(prizes->GetRequiredItem(3, 2, nullptr), 0);
}

TEST(MItemGachaGroup, ChangesBagsAtTheSecond) {
  const auto bags = MItemGachaGroup::Create(
      "id,lottery_item_id,start_date,end_date,bingosheet_chara_1,bingosheet_chara_x,bingosheet_chara_2\n"
      "1,12001,,2024/05/10 05:00:00,3000,9,\n2,12001,2024/05/10 05:00:00,,,,\n");
  // Bag 1 ends and bag 2 starts at this very second, and bag 2 must answer.
  SetCalendar("2024/05/10 05:00:00");
  EXPECT_EQ(bags->GetItemGachaByLotItem(12001)->id, 2);
  EXPECT_FALSE(bags->GetItemGachaByLotItem(1));
  EXPECT_EQ(bags->Get(1)->GetRandomBingoSheetChara(5).Count(), 2u);
  EXPECT_EQ(bags->Get(1)->GetRandomBingoSheetChara(1).Count(), 1u);
  EXPECT_TRUE(bags->Get(1)->GetRandomBingoSheetChara(-1).IsEmpty());
}

TEST(MGachaBg, BelongsToSeveralCases) {
  const auto backgrounds = MGachaBg::Create("id,gacha_id,gacha_id_2,gacha_id_3\n1,1000,2000,0\n2,2000,,\n");
  EXPECT_EQ(backgrounds->Get(2000).size(), 2u);
  EXPECT_EQ(backgrounds->Get(1000).size(), 1u);
  // 0 fills an unused column, so it must not be found as a case.
  EXPECT_TRUE(backgrounds->Get(0).empty());
}

}  // namespace
}  // namespace game
