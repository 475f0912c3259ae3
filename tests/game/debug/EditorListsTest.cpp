/*
 * Checks the lists that the debug editors offer: the nodes leading to a quest, items by tab, the
 * prices of cards traded for gacha points, and events starting from a given day. Each function
 * gets its tables as arguments, so the tests build just the rows they need.
 */
#include "game/debug/data/EditorLists.h"

#include <gtest/gtest.h>

#include "game/debug/data/QuestRoute.h"

namespace game {
namespace {

using namespace EditorLists;
using Ids = std::vector<int>;

template <class Rows, class Field>
Ids IdsOf(const Rows& rows, Field field) {
  Ids ids;
  for (const auto& row : rows) ids.push_back(std::invoke(field, row));
  return ids;
}

// 21 needs the whole of stage 1 first. A hard stage needs its base stage and the hard one before
// it, so 10021 collects both. Pickup node 26 is on its own route but on no other, and 20031, of
// type 3 without a base, waits for nothing. 991 has a node but no stage and 5 not even a node, so
// their routes are empty.
TEST(EditorListsTest, RoutesLeadThroughAllThatANodeWaitsFor) {
  MMainQuest stages;
  for (const auto [id, type, base] : {std::array{1, 1, 0},
                                      {2, 1, 0},
                                      {1001, 1, 1},
                                      {1002, 1, 2},
                                      {2001, 3, 0},
                                      {2002, 3, 2001},
                                      {2003, 3, 0}})
    stages.Put(std::make_shared<MMainQuest::One>(
        MMainQuest::One{.type = type, .stage_id = id, .hard_base_stage = base}));
  MMainQuestArea nodes;  // the last digit is the area; from 5 on, of a pickup node
  for (const int id : {12, 11, 21, 22, 26, 10011, 10021, 20011, 20021, 20022, 20031, 991}) {
    nodes.Put(std::make_shared<MMainQuestArea::One>(MMainQuestArea::One{
        .quest_id = id, .stage_id = id / 10, .area_id = id % 5, .is_pickup = id % 10 > 5}));
  }
  const std::pair<int, Ids> cases[] = {{11, {11}},
                                       {21, {11, 12, 21}},
                                       {26, {11, 12, 26}},
                                       {10021, {11, 12, 21, 22, 10011, 10021}},
                                       {20021, {20011, 20021}},
                                       {20031, {20031}},
                                       {991, {}},
                                       {5, {}}};
  for (const auto& [quest, route] : cases) EXPECT_EQ(CheckQuestRoot(quest, stages, nodes), route) << quest;
}

TEST(EditorListsTest, ItemsWithoutATabAreSortedByTheirIds) {
  // Items with item_type 0 are told apart by their ids alone. Item 9 has a type and still lands in
  // OTHER, while item 8 is in none of the tabs tried here.
  const auto items =
      MItem::Create("id,item_type\n11,0\n12,0\n500001,0\n1230001,0\n3230001,0\n700000,0\n9,12\n8,11\n");
  using enum OtherItemType;
  const std::pair<OtherItemType, Ids> cases[] = {{EVENT_ITEM, {12, 11}},
                                                 {BINGO_PT, {500001}},
                                                 {BIRTHDAY_PT, {1230001}},
                                                 {BIRTHDAY_ITEM, {3230001}},
                                                 {OTHER, {9, 700000}}};
  for (const auto& [tab, ids] : cases)
    EXPECT_EQ(IdsOf(ItemsOfTab(*items, OTHER_KIND, tab), &MItem::One::item_id), ids);
}

TEST(EditorListsTest, LowerRaritiesCostTheirShareOfTheHighest) {
  const auto drops = MGachaDrop::Create(
      "id,gacha_id,card_id,rarity,pick_up,scout_trade\n1,7,20,2,0,1\n2,7,30,3,1,0\n3,7,40,4,1,0\n4,7,41,4,0,"
      "0\n");
  MGachaCase::One gacha{.id = 7, .m_point = 200, .trade_rarity = 3};
  // Card 40 costs the full 200 points. Card 30 is offered too, but without a trade row there is no
  // share to work out; card 41 is neither picked up nor marked for trade.
  EXPECT_EQ(IdsOf(CeilingCards(gacha, *drops), &CeilingCard::points), (Ids{200, CeilingCard::NO_RATE}));
  gacha.trade_rarity = 2;
  gacha.trade_type = 1;
  gacha.trade = std::make_shared<MGachaTradeOne>(MGachaTradeOne{1, 300, 100, 30});
  // 200 × 100 / 300 is cut to 66, and 200 × 30 / 300 is 20.
  EXPECT_EQ(IdsOf(CeilingCards(gacha, *drops), &CeilingCard::points), (Ids{200, 66, 20}));
  // NO_RATE as a step must not move the value.
  EXPECT_EQ(Stepped(0, CeilingCard::NO_RATE, 0, 1000), 0);
}

TEST(EditorListsTest, EventsBeginWithTheRunningOneNearestToToday) {
  const auto runs = MEventSchedule::Create(
      "id,event_start,event_end\n3,2024/03/20,2024/03/28\n1,2024/03/01,2024/03/05\n2,2024/03/06,2024/03/"
      "18\n");
  // The order by start, 1, 2, 3, is turned until the right event leads, and the earlier ones
  // follow at the end. On the 19th event 2 ended a day ago and event 3 starts in a day: the coming
  // one leads.
  const std::pair<const char*, Ids> cases[] = {
      {"2024/03/17", {2, 3, 1}}, {"2024/03/19", {3, 1, 2}}, {"2024/02/01", {1, 2, 3}}};
  for (const auto& [today, ids] : cases)
    EXPECT_EQ(IdsOf(FromToday(runs->Rows(), Date(today)), &MEventSchedule::One::schedule_id), ids) << today;
  EXPECT_TRUE(FromToday({}, Date("2024/03/17")).empty());
}

}  // namespace
}  // namespace game
