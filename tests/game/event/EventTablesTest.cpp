/*
 * Checks the event tables, each built from a few lines of CSV, against dates, server versions and
 * odd rows. The fixture sets the server version and holds one table of runs, which the tests of
 * dates, seasons and bonuses share; the other tables are made inside the test that asks them. Some
 * lookups read the server version when they are called, so a test may lower it halfway, and the
 * fixture's destructor puts it back to 0.
 */
#include <gtest/gtest.h>

#include "game/event/data/MBingorouletteGroup.h"
#include "game/event/data/MBingorouletteSheets.h"
#include "game/event/data/MEventBonusCard.h"
#include "game/event/data/MEventConcertBlooming.h"
#include "game/event/data/MEventDuet.h"
#include "game/event/data/MEventList.h"
#include "game/event/data/MEventPointReward.h"
#include "game/event/data/MEventRankingReward.h"
#include "game/event/data/MEventRankingSp.h"
#include "game/event/data/MEventSchedule.h"
#include "game/event/data/MEventSelectedReward.h"
#include "game/util/ConstData.h"
#include "tests/game/Calendar.h"

namespace game {
namespace {

class EventTables : public testing::Test {
 protected:
  EventTables() { ConstData::ServerVersion = ConstData::Version_1_26_00; }
  ~EventTables() override { ConstData::ServerVersion = 0; }

  // Runs 1 and 3 begin together, 2 and 3 share a sort_id, and run 5 brings event 1 back with a
  // higher sort_id, so the orderings have ties to settle.
  const std::shared_ptr<MEventSchedule> runs = MEventSchedule::Create(
      "id,event_id,revival_id,sort_id,exist_ranking,event_start,event_end,reward_end\n"
      "1,1,0,1,3,2024/05/01 05:00:00,2024/05/08 05:00:00,2024/05/10 05:00:00\n"
      "2,2,0,5,1,2024/05/03 05:00:00,2024/05/20 05:00:00,2024/05/22 05:00:00\n"
      "3,3,0,5,0,2024/05/01 05:00:00,2024/05/20 05:00:00,2024/05/22 05:00:00\n"
      "5,1,1,9,0,2024/05/09 05:00:00,,\n");
};

std::vector<int> Ids(const std::vector<Row<MEventSchedule::One>>& runs) {
  std::vector<int> ids;
  for (const auto& run : runs) ids.push_back(run->schedule_id);
  return ids;
}

TEST_F(EventTables, RunFromTheFirstSecondUpToTheLast) {
  // The start counts as inside, the end as outside. Run 1 closes at its event_end but stays listed
  // until its reward_end. The run that started last comes first, and runs with the same start keep
  // the order of the table.
  const std::tuple<const char*, std::vector<int>, std::vector<int>> days[] = {
      {"2024/05/01 04:59:59", {}, {}},
      {"2024/05/01 05:00:00", {1, 3}, {1, 3}},
      {"2024/05/08 04:59:59", {2, 1, 3}, {2, 1, 3}},
      {"2024/05/08 05:00:00", {2, 3}, {2, 1, 3}},
      {"2024/05/10 05:00:00", {2, 3}, {2, 3}},
  };
  for (const auto& [date, open, listed] : days) {
    EXPECT_EQ(Ids(runs->GetOpendSchedule(Date(date))), open) << date;
    EXPECT_EQ(Ids(runs->GetSchedule(Date(date))), listed) << date;
  }
  const Date later("2024/05/10 05:00:00");
  EXPECT_EQ(Ids(runs->GetSchedule(later, 2, *MEventList::Create("id,type\n2,2\n3,3\n"))), (std::vector{2}));
  EXPECT_EQ(runs->GetEventStory(later), (std::vector{1, 3, 2}));
  // Event 1 is placed by the sort_id 1 of its first run; the 9 of run 5 would put it in front.
  EXPECT_EQ(runs->GetEventStorySort(later), (std::vector{3, 2, 1})) << "a revival does not move its event";
}

TEST_F(EventTables, HaveSeasonsWithoutTheSecondBetweenThem) {
  const auto seasons = MEventRankingSp::Create(
      "event_id,ranking1_end,ranking2_end,ranking3_end\n1,2024/05/03 05:00:00,2024/05/06 05:00:00,0\n"
      "2,2024/05/03 05:00:00,,\n");
  // Season 1 stops at its end and season 2 begins one second later, so in the second between them
  // none is on. Season 3, whose end is 0, is still on a year later.
  const std::tuple<int, const char*, std::vector<int>> cases[] = {
      {1, "2024/05/01 05:00:00", {1}},
      {1, "2024/05/03 04:59:59", {1}},
      {1, "2024/05/03 05:00:00", {}},
      {1, "2024/05/03 05:00:01", {2}},
      {1, "2025/05/03 05:00:00", {3}},
      {2, "2024/05/03 05:00:01", {1, 2, 3}},  // an event without seasons has no ends
  };
  for (const auto& [event_id, date, expected] : cases) {
    std::vector<int> found;
    for (const int season : {1, 2, 3}) {
      if (seasons->IsInSeason(event_id, season, Date(date), *runs)) found.push_back(season);
    }
    EXPECT_EQ(found, expected) << event_id << " " << date;
  }
  EXPECT_FALSE(seasons->IsInSeason(1, 1, std::nullopt, *runs));
  ConstData::ServerVersion = ConstData::Version_1_15_10;
  EXPECT_FALSE(seasons->GetEndDate(1, 1, *runs)) << "sealed by older data";
}

TEST_F(EventTables, GatherTheRewardsOfOnePlace) {
  const auto rewards = MEventRankingReward::Create(
      "id,event_id,ranking_id,ranking_upper,ranking_lower\n5,1,0,1,10\n3,1,0,11,100\n1,1,0,1,10\n9,1,1,1,"
      "10\n");
  const auto groups = rewards->GetGroup(1, 0);
  ASSERT_EQ(groups.size(), 2u);
  // Rows 5 and 1 share a group though row 3 stands between them, and are sorted by id inside it,
  // so 5 comes second. Row 9 has another ranking_id and is left out.
  EXPECT_EQ(groups[0].m_List[1]->reward_id, 5);
  EXPECT_EQ(groups[1].ranking_upper, 11);
}

TEST_F(EventTables, LetPlayersChooseACard) {
  const auto rewards = MEventPointReward::Create(
      "id,event_id,point,selected_reward_id,selected_reward_group\n4,1,500,7,2\n2,1,100,,\n3,1,500,7,1\n");
  EXPECT_EQ(rewards->GetList(1).back()->reward_id, 4);
  EXPECT_EQ(rewards->GetSelectableRewards(1).front()->reward_id, 4);
  EXPECT_EQ(rewards->GetSelectableRewardId(1), 7);
  ConstData::ServerVersion = ConstData::Version_1_23_00;
  EXPECT_EQ(rewards->GetSelectableRewardId(1), 0);

  const auto choices = MEventSelectedReward::Create(
      "id,event_schedule_id,selected_reward_id,choice_id\n1,1,7,2\n2,1,7,1\n3,2,7,1\n");
  // With -1 neither choice is excluded and the lower choice_id is given, although its row comes
  // second. Run 2 offers nothing besides 1, hence 0.
  const std::tuple<int, int, int> others[] = {{1, 1, 2}, {1, 2, 1}, {1, -1, 1}, {2, 1, 0}};
  for (const auto& [event_id, chosen, other] : others)
    EXPECT_EQ(choices->GetNotSelectedChoiceId(event_id, 7, chosen), other) << event_id << " " << chosen;
}

TEST_F(EventTables, GiveBonusesToTheirCards) {
  SetCalendar("2024/05/05 12:00:00");
  SetReleaseDates([](int id) -> std::optional<Date> {
    if (id == 1) return Date("2024/05/05 12:00:00");
    return id == 2 ? std::optional(Date("2099/01/01")) : std::nullopt;
  });
  const auto bonuses = MEventBonusCard::Create(
      "event_id,chara_id,card_id,bonus_rate,bonus_limitover_rate,start_date,end_date\n"
      "1,,13000,20,5,,1\n1,1,,10,,1,\n1,2,,10,,2,\n2,,13000,30,1,,\n3,,13000,90,0,,\n1,3,,10,,,\n");
  // The dates behind 1 and 2 are fetched while the table is made, so their source can be taken
  // away before the first question.
  SetReleaseDates(nullptr);
  // 20 + 2 * 5 = 30: the end date equals the present second and still counts. Below, event 2 gives
  // 30 + 2 * 1, and the 90 of event 3 is passed over.
  EXPECT_EQ(bonuses->GetCardBonusValue(1, 13000, 2), 30);
  EXPECT_EQ(bonuses->GetCardBonusValue(13000, 2, *runs), 32) << "of the event that began last";
  EXPECT_EQ(bonuses->GetCharaBonusValue(1, 2), 0) << "begins later";

  const auto blooming = MEventConcertBlooming::Create(
      "id,chara_id,event_id,bonus_n,bonus_r,bonus_sr,bonus_ssr\n1,1,0,1,2,3,4\n2,1,1,5,6,7,8\n3,2,1,5,6,7,"
      "8\n4,3,0,1,2,3,4\n");
  // Chara 1 has a row for event 1, which beats the one for event 0: 8 * 2 = 16. Chara 3 has only
  // the row of event 0 and gets 1 * 7. Chara 2 gets nothing, because its bonus has not begun.
  const std::tuple<int, int, int, int> cases[] = {
      {1, 4, 2, 16}, {1, 5, 2, 0}, {2, 4, 2, 0}, {3, 1, 7, 7}, {4, 1, 7, 0}};
  for (const auto& [chara_id, rarity, blooms, bonus] : cases)
    EXPECT_EQ(blooming->GetBloomBonusValue(chara_id, rarity, blooms, 1, *bonuses), bonus) << chara_id;
}

TEST_F(EventTables, UseABingoSheetUntilTheNextBegins) {
  const auto sheets = MBingorouletteSheets::Create(
      "id,bingoroulette_id,count,raresheet_flag\n1,1,1,\n2,1,5,\n3,1,3,\n4,1,3,\n5,1,2,1\n6,2,9,\n");
  // The sheet with the highest count not above the number is used. 4 falls to count 3, where the
  // first of two rows wins, and 2 stays with sheet 1, because the row with count 2 is flagged as
  // rare.
  const std::pair<int, int> numbers[] = {{1, 1}, {2, 1}, {4, 3}, {5, 2}, {99, 2}};
  for (const auto& [number, id] : numbers)
    EXPECT_EQ(sheets->Get_FromBingoAndCount(1, number, 0)->bingocard_id, id) << number;
  EXPECT_EQ(sheets->MaxSheetNum(1, 0), 5);
  EXPECT_FALSE(sheets->Get_FromBingoAndCount(7, 1, 0));

  const auto groups = MBingorouletteGroup::Create(
      "id,bingosheet_chara_3,bingosheet_chara_x,bingosheet_chara_4\n1,3000,5,\n2,,,\n");
  int chara_id = 0, costume = 0;
  groups->Get(1)->GetRandomBingoSheetChara(chara_id, costume);
  // The chara id comes from the column name. The column ending in x has no number and that of 4 is
  // empty, which leaves one candidate and makes the random draw certain.
  EXPECT_EQ(std::pair(chara_id, costume), std::pair(3, 3000));
  groups->Get(2)->GetRandomBingoSheetChara(chara_id, costume);
  EXPECT_EQ(std::pair(chara_id, costume), std::pair(0, 0));

  const auto duets = MEventDuet::Create(
      "event_schedule_id,duet_chara_1,duet_chara_1_spine,duet_chara_2,duet_chara_2_spine,duet_chara_30,duet_"
      "chara_30_spine\n"
      "4,5,2,5,3,9,4\n");
  // Chara 5 stands in two places and the first one counts. Places may be numbered with gaps, and a
  // chara outside the duet gets motion 1.
  const std::pair<int, int> motions[] = {{5, 2}, {9, 4}, {1, 1}};
  for (const auto& [chara, motion] : motions)
    EXPECT_EQ(MEventDuet::GetSpineMotion(*duets->Get(4), chara), motion) << chara;
}

}  // namespace
}  // namespace game
