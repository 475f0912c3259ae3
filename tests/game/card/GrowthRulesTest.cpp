/*
 * Checks two ways of growing a card: spending items in a lesson and opening panels on a skill
 * road. LessonChoice limits and trims the items by stock, missing experience and coins. On the
 * road, choosing a panel walks up its parents, collects what the card may open and bills it, while
 * story states are updated separately after each change of the choice. The walks must end even on
 * boards whose parents form a ring.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "game/card/data/LessonChoice.h"
#include "game/card/data/SkillRoadRules.h"
#include "tests/game/Calendar.h"

namespace game {
namespace {

using namespace road;
using testing::ElementsAre;
using testing::IsEmpty;

LessonChoice Stock(std::int64_t missingExp, int money, int rate, int held = 9999) {
  LessonChoice choice{.missingExp = missingExp, .money = money, .rate = rate};
  // Each item lists its stock, the experience it gives and its price. The first costs 99 for 100
  // experience, so the coin limit and the level limit fall on different counts.
  choice.items = {{{0, held, 100, 99}, {0, held, 300, 300}, {0, held, 900, 900}, {0, held, 1800, 1800}}};
  return choice;
}

TEST(LessonChoice, StopsAtTheLeastOfStockLevelAndCoins) {
  // Experience rounds up and price rounds down: 201 missing points take 3 items, and 3 * 99 at 50
  // % is 148.5, payable with 148 coins. In the last case the stock costs 891,000,000, which passes
  // 32 bits once multiplied by the rate of 100; the coins then stop at 1,000,000.
  const struct {
    const char* limit;
    LessonChoice choice;
    int room;
  } cases[] = {
      {"the stock", Stock(5000, 9000, 100, 3), 3},
      {"the level, rounded up", Stock(201, 9000, 100), 3},
      {"the level, reached exactly", Stock(200, 9000, 100), 2},
      {"the highest level", Stock(0, 9000, 100), 0},
      {"the coins", Stock(5000, 296, 100), 2},
      {"the coins at half price, rounded down", Stock(5000, 148, 50), 3},
      {"nothing, when it is free", Stock(500, 0, 0), 5},
      {"a stock whose price passes 32 bits", Stock(1'000'000'000, 99'000'000, 100, 9'000'000), 1'000'000}};
  for (const auto& [limit, choice, room] : cases) EXPECT_EQ(choice.Room(0, 9'000'000), room) << limit;
}

TEST(LessonChoice, TakesBackOnlyWhatIsWastedWhole) {
  LessonChoice choice = Stock(2000, 9000, 50);
  choice.items[0].UseItemNum = 5;
  choice.items[3].UseItemNum = 1;
  // Three small items go, which leaves 2 * 100 + 1800 = 2000 exactly, and the cost becomes (2 * 99
  // + 1800) / 2 = 999.
  choice.Trim();  // 300 too much: the large one is still needed
  EXPECT_EQ(choice.items[0].UseItemNum, 2);
  EXPECT_EQ(choice.items[3].UseItemNum, 1);
  EXPECT_EQ(choice.GetItemExp(), 2000);
  EXPECT_EQ(choice.GetItemCost(), 999);
}

Row<MSkillRoad> Road(const std::string& rows) {
  return MSkillRoad::Create(
      "panel_id,pos_id,parent,level,limit_break,open_chara_story,bp,item1_id,item1_num\n" + rows);
}

TEST(SkillRoad, ChoosesTheWayAsFarAsItGoes) {
  const Row<MSkillRoad> board = Road(
      "11,11,0,1,0,0,1000,7,2\n12,12,11,1,2,0,0,0,0\n21,21,11,5,0,0,234,7,3\n"
      "31,31,21,20,0,0,0,0,0\n41,41,31,0,0,0,0,0,0\n51,51,41,35,0,0,0,0,0\n");
  const Walker card{.level = 10, .maxLevel = 30, .limitOverCount = 7};
  PanelIDs chosen;
  // The way to 41 runs over 11, 21 and 31. Panel 31 needs level 20 and the card has 10, so the
  // choice stops before it, and 41 is left out although it has no level of its own.
  ChooseWayTo(*board, card, {}, 41, chosen);
  EXPECT_THAT(chosen, ElementsAre(11, 21));
  const Bill bill = BillOf(*board, chosen, 80);
  // The bill adds first and then applies the 80 %: 1234 becomes 987.2, and the fraction is
  // dropped.
  EXPECT_EQ(bill.coin, 987);
  EXPECT_EQ(bill.items.Get(7), 5);

  // A warning is inherited: 41 reports the level that 31 lacks. Panel 51 asks for level 35, above
  // the maxLevel of 30, and this BLOOM takes precedence over the LEVEL on its way.
  for (const auto& [id, warning] : {std::pair(21, Warning::NONE),
                                    {12, Warning::BLOOM},
                                    {31, Warning::LEVEL},
                                    {41, Warning::LEVEL},
                                    {51, Warning::BLOOM}})
    EXPECT_EQ(WarningOf(*board, card, {}, *board->Get(id), true), warning) << id;
  // Lines belong to the parent's entry. A leaf such as 51 still has an entry, only an empty one,
  // so at() does not throw.
  EXPECT_EQ(MakeLinkMap(*board).at(11), (Lines{{LINE_DOWN, 12}, {LINE_ON, 21}}));
  EXPECT_THAT(MakeLinkMap(*board).at(51), IsEmpty());
}

TEST(SkillRoad, StoriesComeInOrder) {
  using enum RoadState;
  const Row<MSkillRoad> board = Road(
      "11,11,0,1,0,0,0,0,0\n12,12,11,1,0,1,0,0,0\n21,21,11,1,0,0,0,0,0\n22,22,21,1,0,2,0,0,0\n"
      "31,31,21,15,0,3,0,0,0\n");
  const Walker card{.level = 10, .maxLevel = 30};
  StoryStates states{{12, UNLOCKABLE}, {22, LOCK}, {31, LOCK}};
  EXPECT_EQ(WarningOf(*board, card, states, *board->Get(22), true), Warning::STORY);
  PanelIDs chosen{11, 12};
  // Choosing panel 12 with story 1 makes story 2 on panel 22 available; the states are changed in
  // place.
  UpdateStoryChain(*board, card, states, chosen);
  EXPECT_EQ(states[22], UNLOCKABLE);

  ChooseWayTo(*board, card, states, 22, chosen);
  UpdateStoryChain(*board, card, states, chosen);
  EXPECT_EQ(states[31], LOCK) << "its turn has come, but the card is too low";
  // Taking story 1 back also removes panel 22 from the choice, since its story has lost its
  // predecessor. Panel 21 carries no story and stays.
  std::erase(chosen, 12);
  UpdateStoryChain(*board, card, states, chosen);
  EXPECT_THAT(chosen, ElementsAre(11, 21));
}

TEST(SkillRoad, APanelOpensWhenItsDateComesInEveryZone) {
  const Row<MSkillRoad> board = MSkillRoad::Create("panel_id,pos_id,start_date\n11,11,2024/03/05 12:00:00\n");
  const auto state_at = [&](const char* date) {
    SetCalendar(date);
    return StateOf(*board, {.now = Util::JapaneseDate().GetUnixTime()}, 11);
  };
  // The same two moments are tried in UTC and eight hours either side, so a start date read in the
  // device's own zone would fail here.
  for (const int zone : {0, 8 * 3600, -8 * 3600}) {
    SetDeviceZone(zone);
    EXPECT_EQ(state_at("2024/03/05 11:59:00"), RoadState::LOCK) << zone;
    EXPECT_EQ(state_at("2024/03/05 12:00:00"), RoadState::UNLOCKABLE) << zone;
  }
  // Resets the zone for the tests that follow. The checks above use EXPECT, which does not return
  // on failure, so this line is still reached.
  SetDeviceZone(std::nullopt);
}

TEST(SkillRoad, ARingOfParentsOrAMissingOneEndsTheWalk) {
  const Row<MSkillRoad> board =
      Road("11,11,21,0,0,0,0,0,0\n21,21,11,0,0,0,0,0,0\n31,31,21,0,0,0,0,0,0\n41,41,99,0,0,0,0,0,0\n");
  // The parents of 31 lead to 21 and 11 and then back to 21, where the walk stops. Going down from
  // 11, the ring brings 11 itself into the result once. The missing parent 99 of panel 41 is not
  // listed.
  EXPECT_THAT(CheckPanelParentID(*board, 31), ElementsAre(31, 21, 11));
  EXPECT_THAT(CheckPanelChildID(*board, 11), ElementsAre(21, 11, 31));
  EXPECT_THAT(CheckPanelParentID(*board, 41), ElementsAre(41));
  EXPECT_EQ(WarningOf(*board, {}, {}, *board->Get(31), true), Warning::NONE);
  EXPECT_EQ(MakeLinkMap(*board).size(), 3u);
}

}  // namespace
}  // namespace game
