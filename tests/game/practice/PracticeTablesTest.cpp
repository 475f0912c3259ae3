/*
 * Checks what the practice tables make of their CSV rows: when a menu ends, on which days and in
 * which order it is offered, how needs and bonuses of levels add up, and how experience grows with
 * the result. Tests that depend on the present set the calendar first. Release dates are installed
 * just around the creation of the level table and withdrawn at once, as they are global.
 */
#include <gtest/gtest.h>

#include "game/practice/data/MFreePracticeLv.h"
#include "game/practice/data/MFreePracticeMenu.h"
#include "game/practice/data/MPracticeInfo.h"
#include "tests/game/Calendar.h"

namespace game {
namespace {

constexpr char MONDAY[] = "2024/05/06 12:00:00", SUNDAY[] = "2024/05/12 12:00:00";

TEST(MFreePracticeMenu, EndsWithItsRunOfDays) {
  // A run of days ends with the last second of its last day. On Sunday, days 7 and 1 run across
  // the week's end to Monday the 13th, while 2 and 4 are not neighbours and stop at Tuesday the
  // 7th. A given end_time stands even beside a day, an end_time of 0 means no end, and a second
  // day alone sets none.
  const std::tuple<const char*, const char*, const char*> cases[] = {
      {MONDAY, "0,,", ""},
      {MONDAY, "2024/05/09 05:00:00,,", "2024/05/09 05:00:00"},
      {MONDAY, ",1,", "2024/05/06 23:59:59"},
      {MONDAY, ",2,1", "2024/05/07 23:59:59"},
      {MONDAY, ",2,4", "2024/05/07 23:59:59"},
      {MONDAY, ",1,7", "2024/05/06 23:59:59"},
      {SUNDAY, ",7,1", "2024/05/13 23:59:59"},
      {MONDAY, ",,3", ""},
      {MONDAY, "2024/05/07 05:00:00,3,", "2024/05/07 05:00:00"},
  };
  for (const auto& [now, fields, expected] : cases) {
    SetCalendar(now);
    const auto menus =
        MFreePracticeMenu::Create(Format("id,end_time,day_of_week1,day_of_week2\n1,{0}\n", fields));
    const std::optional<Date> limit = menus->Get(1)->LimitDate();
    EXPECT_EQ(limit ? limit->ToFormattedString() : "", expected) << now << " " << fields;
  }
}

TEST(MFreePracticeMenu, IsOfferedOnItsDays) {
  // Menu 1 names no days and is offered on both dates. Menu 3 shares the weekend with menu 2 but
  // ended one second before SUNDAY.
  const auto menus = MFreePracticeMenu::Create(
      "id,end_time,day_of_week1,day_of_week2\n1,,,\n2,,6,7\n3,2024/05/12 11:59:59,6,7\n");
  const auto offered = [&](const char* now) {
    std::vector<int> ids;
    for (const auto& menu : menus->Rows()) {
      if (menu->IsOffered(Date(now))) ids.push_back(menu->ID);
    }
    return ids;
  };
  EXPECT_EQ(offered(MONDAY), (std::vector{1}));
  EXPECT_EQ(offered(SUNDAY), (std::vector{1, 2}));
}

TEST(MFreePracticeMenu, StandsInTheOrderOfTheScreen) {
  const auto menus = MFreePracticeMenu::Create(
      "id,group,order,required_time,start_time,end_time\n3,2,9,,,\n1,1,1,30,0,2024/05/06 12:00:00\n2,1,5,,,\n"
      "4,1,9,,2024/05/06 12:00:01,\n5,1,5,,,\n");
  SetCalendar(MONDAY);
  // Groups ascend, but within a group the higher Order comes first. Menu 1 ends exactly now and
  // still counts; menu 4 starts a second later and is left out.
  EXPECT_EQ(menus->GetImplementedPracticeIDList(), (std::vector{2, 5, 1, 3}));
  // The table gives minutes, the row holds seconds: 30 becomes 1800.
  EXPECT_EQ(menus->Get(1)->RequiredTime, 1800);
}

TEST(MFreePracticeLv, CountsLevelsToComeInItsTotals) {
  SetCalendar(MONDAY);
  // Only the row of level 4 names release 2, so that level is still to come.
  SetReleaseDates([](int id) { return id == 2 ? std::optional(Date("2099/01/01")) : std::nullopt; });
  const auto levels = MFreePracticeLv::Create(
      "id,lv,chara_id,need_exp,reward_type,status_bonus,implementation_id\n"
      "101,1,1,10,,0,\n103,3,1,30,8,2,\n102,2,1,20,2,1,\n104,4,1,40,2,4,2\n201,1,2,5,,0,\n");
  SetReleaseDates(nullptr);
  // The total need adds the levels below lv, the total bonus also lv itself. For level 4 that is
  // 10 + 20 + 30 = 60 and 0 + 1 + 2 + 4 = 7. Its own need reads as 0 until its release, though its
  // 40 is part of the 100 at level 9.
  const std::tuple<int, int, int, int> cases[] = {
      {1, 10, 0, 0}, {3, 30, 30, 3}, {4, 0, 60, 7}, {9, 0, 100, 7}};
  for (const auto& [lv, need, total, bonus] : cases) {
    EXPECT_EQ(levels->GetNeedExp(1, lv), need) << lv;
    EXPECT_EQ(levels->GetTotalNeedExp(1, lv), total) << lv;
    EXPECT_EQ(levels->GetTotalStatusBonus(1, lv), bonus) << lv;
  }
  EXPECT_EQ(levels->GetMaxLevel(1), 3);
  // Level 1 has no reward and level 4 is not out, which leaves 2 and 3, in order of level although
  // the table has 3 first.
  const auto rewards = levels->GetLevelUpRewardList(1, 1, 4);
  ASSERT_EQ(rewards.size(), 2u);
  EXPECT_EQ(rewards[0]->Lv, 2);
}

TEST(MPracticeInfo, TeachesMoreAfterAGreatSuccess) {
  const auto table = MPracticeInfo::Create(
      "id,magnification,event_normal_magnification,event_magnification\n1,1500,1200,2000\n");
  // Magnifications are thousandths and fractions are cut off: 101 * 1.5 = 151.5 gives 151, and 101
  // * 1.2 = 121.2 gives 121. A result other than 1 or 2, here 0, gives -1.
  const std::tuple<int, bool, int> cases[] = {
      {1, false, 101}, {1, true, 121}, {2, false, 151}, {2, true, 202}, {0, true, -1}};
  for (const auto& [result, isEvent, exp] : cases)
    EXPECT_EQ(table->GetExp(101, result, isEvent), exp) << result;
}

}  // namespace
}  // namespace game
