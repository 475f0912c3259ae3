/*
 * Tries the lists and sums behind the card tools: picture entries, pickers, the named source of a
 * card, the choice of panels, levelling and the items for a lesson. Most of it goes straight from
 * rows to a result. PanelChoice is the exception: it keeps its places between calls, so its taps
 * build on one another.
 */
#include <gmock/gmock.h>

#include "game/debug/cards/data/CardLists.h"
#include "game/debug/cards/data/LevelChoice.h"
#include "game/debug/cards/data/PanelChoice.h"
#include "game/event/data/MEventPointReward.h"
#include "game/event/data/MEventSchedule.h"
#include "game/gacha/data/MGachaDrop.h"
#include "game/gacha/data/MGachaGoods.h"
#include "game/shop/data/MTradeGoods.h"
#include "game/shop/data/MTradeGroup.h"

namespace game::cardtools {
namespace {

using testing::ElementsAre;

Row<MCardOne> MakeCard(int id, int rarity, const char* release = "", int movie = 0) {
  const auto card = std::make_shared<MCardOne>();
  card->card_id = id;
  card->rarity = rarity;
  card->implementation = Date::DateOrNull(release);
  card->movie_id = movie;
  return card;
}

std::vector<int> Ids(const Cards& cards) {
  std::vector<int> ids;
  for (const Row<MCardOne>& card : cards) ids.push_back(card->card_id);
  return ids;
}

// An entry is the card's id times 10, plus 0 or 1 for the picture. Card 1 has rarity 4 and a film,
// so it gets 10 alone; card 3 has a film but rarity 3 and keeps both.
TEST(CardToolsTest, OnlyTheRarestWithAFilmHaveOneEntry) {
  const Cards cards{MakeCard(3, 3, "", 1), MakeCard(1, 4, "", 1), MakeCard(2, 4)};
  EXPECT_THAT(PictureEntries(cards, SortType::CARD_ID), ElementsAre(10, 20, 21, 30, 31));
  EXPECT_THAT(PictureEntries(cards, SortType::RARITY), ElementsAre(30, 31, 10, 20, 21));
}

TEST(CardToolsTest, ThePickerBeginsWithTheNewest) {
  const Cards cards{MakeCard(1, 4), MakeCard(2, 1), MakeCard(3, 2, "2099/01/01"),
                    MakeCard(4, 2, "2024/05/01")};
  EXPECT_THAT(Ids(NewestFirst(cards)), ElementsAre(3, 4, 2, 1));
  // Here the card dated 2099 goes to the end instead of the front, and those without a date stand
  // in between.
  EXPECT_THAT(Ids(NewestOfCharacterFirst(cards)), ElementsAre(4, 1, 2, 3));
}

// Card 1 is also in a gacha, but the event reward is asked first. Card 3 is picked up in 50, 51
// and 52: 50 has no goods row, and of the others the one that started earlier, 52, gives the name.
// Card 5 could be traded too, but its gacha comes before the shop. Without a release date pickups
// and trades are not looked at.
TEST(CardToolsTest, TheFirstSourceThatAppliesIsNamed) {
  const auto rewards = MEventPointReward::Create("id,event_id,card_id\n1,7,1\n2,8,2\n");
  const auto events = MEventSchedule::Create("id,event_id,name\n7,7,祭\n");
  const auto prizes = MGachaDrop::Create(
      "id,gacha_id,card_id,pick_up\n1,2000,1,0\n2,50,3,1\n3,51,3,1\n4,52,3,1\n5,2000,3,0\n6,50,4,1\n7,1000,5,"
      "0\n");
  const auto draws =
      MGachaGoods::Create("id,gacha_id,name,start_date\n1,51,夏,2024/07/01\n2,52,春,2024/04/01\n");
  const auto trades = MTradeGoods::Create("id,group_id,dst_card_id\n1,1,6\n2,2,6\n3,2,5\n");
  const auto groups = MTradeGroup::Create("id,name,start_date\n1,常設,\n2,魚市,2024/01/01\n");
  const char* const DATED = "2024/01/01";
  const struct {
    int card;
    const char *release, *source;
  } CASES[] = {{1, "", "祭 報酬"},
               {2, "", "無該活動 報酬"},
               {3, DATED, "春 恒常投入中"},
               {3, "", "恒常スカウト投入中"},
               {4, DATED, "該当スカウト無し"},
               {5, DATED, "ノーマルスカウト投入中"},
               {6, DATED, "魚市 交換所"},
               {6, "", "何らかの限定/未投入"}};
  for (const auto& one : CASES) {
    EXPECT_EQ(SourceOf(*MakeCard(one.card, 1, one.release),
                       {rewards.get(), events.get(), *prizes, *draws, *trades, *groups}),
              one.source);
  }
}

// Tapping a panel on takes its parents along, tapping it off drops what lies beyond it. Panels
// that open stories also depend on each other: 32 opens story 6 and brings 12 with story 5, and
// dropping 12 drops 32 but keeps 31.
TEST(CardToolsTest, AChoiceOfPanelsIsARoad) {
  const auto board = MSkillRoad::Create(
      "panel_id,parent,pos_id,sheet_id,level,open_chara_story\n"
      "11,0,11,1,1,0\n12,11,12,1,1,5\n21,11,21,1,1,0\n22,21,22,1,1,0\n31,21,31,1,9,0\n32,31,32,1,9,6\n"
      "41,31,41,1,1,0\n");
  PanelChoice choice(*board);
  const struct {
    int tapped;
    std::set<int> chosen;
  } TAPS[] = {{22, {11, 21, 22}},     {32, {11, 12, 21, 22, 31, 32}},
              {12, {11, 21, 22, 31}}, {41, {11, 21, 22, 31, 41}},
              {22, {11, 21, 31, 41}}, {12, {11, 12, 21, 31, 41}},
              {21, {11, 12}}};
  for (const auto& tap : TAPS) {
    choice.Toggle(*board->Get(tap.tapped));
    EXPECT_EQ(choice.places, tap.chosen) << tap.tapped;
  }
  // Panel 41 asks for level 1 but lies behind 31, which asks for 9, so both stay out.
  choice.ChooseUpTo(8);
  EXPECT_THAT(choice.places, ElementsAre(11, 12, 21, 22));
}

TEST(CardToolsTest, ExperienceIsCarriedAndBorrowed) {
  const NextExp next = [](int level) { return 10 * level; };
  // 5 + 100 pays 10, 20, 30 and 40 and leaves {5, 5}. Ten levels down from {5, 45} stops at level
  // 1 with the 45 kept, which then pays 10 and 20 and ends at {3, 15}. Level 105 is the last and
  // holds no experience.
  const struct {
    Growth from;
    int levels, exp;
    Growth to;
  } CASES[] = {{{1, 5}, 0, 100, {5, 5}},      {{5, 5}, 0, -10, {4, 35}},  {{2, 0}, 0, -100, {1, 0}},
               {{104, 5}, 0, 1050, {105, 0}}, {{95, 5}, 20, 0, {105, 0}}, {{5, 45}, -10, 0, {3, 15}}};
  for (const auto& one : CASES)
    EXPECT_EQ(one.levels ? StepLevel(one.from, one.levels, next) : StepExp(one.from, one.exp, next), one.to);

  // A need of 0 marks the last level, even below 105.
  const NextExp upToNine = [](int level) { return level < 9 ? 10 : 0; };
  EXPECT_EQ(StepLevel({8, 0}, 10, upToNine), (Growth{9, 0}));
  EXPECT_EQ(StepLevel({9, 0}, -1, upToNine), (Growth{8, 0}));
}

TEST(CardToolsTest, ALessonSpendsTheLargestItemsFirst) {
  const auto table = MItem::Create("id,compose_exp,compose_price\n4,1800,18\n3,0,5\n1,100,1\n");
  // Item 2 has no row and item 3 gives no experience; both must be skipped, not divided by.
  const std::vector items{table->Get(4), table->Get(3), table->Get(2), table->Get(1)};
  const struct {
    int exp;
    bool isOver;
    // With isOver, 2000 takes one large and three small items, 2100 in all, while 3600 is used up
    // by two large ones and takes no more. Without it 2050 stops at 2000.
    int large, small;
  } CASES[] = {{0, true, 0, 0}, {3600, true, 2, 0}, {2000, true, 1, 3}, {2050, false, 1, 2}};
  for (const auto& one : CASES) {
    const Lesson lesson = LessonFor(one.exp, one.isOver, items);
    EXPECT_EQ(std::pair(lesson.items.Get(4), lesson.items.Get(1)), std::pair(one.large, one.small))
        << one.exp;
    EXPECT_EQ(lesson.exp, 1800 * one.large + 100 * one.small);
    EXPECT_EQ(lesson.money, 18 * one.large + one.small);
  }
}

}  // namespace
}  // namespace game::cardtools
