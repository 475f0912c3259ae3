/*
 * Mission, reward and greeter tables are parsed from inline CSV and asked for what the rest of the
 * game reads from them. Mission texts are complete only after Link has brought in the names of the
 * draws. The greeter test also sets the calendar and the global server version, which decides how
 * story numbers are read.
 */
#include <gtest/gtest.h>

#include "game/gacha/data/MGachaGoods.h"
#include "game/master/data/MChara.h"
#include "game/mission/data/MLoginBonusCharaTable.h"
#include "game/mission/data/MMission.h"
#include "game/mission/data/MMissionReward.h"
#include "game/util/ConstData.h"
#include "game/util/Kinds.h"
#include "tests/game/Calendar.h"

namespace game {
namespace {

TEST(MMission, ReadsItsKindTaskAndDates) {
  const auto missions = MMission::Create(
      "id,type,task,count,target,target_20,start_date,end_date,text,parent\n"
      "1,DAILY,Gacha:lot,10,2000,7,2024/05/01 05:00:00,2024/05/01 05:00:00,用/name抽/n次,\n"
      "2,daily,gacha:lot,0,2000,,2024/05/01 05:00:00,2024/05/01 05:00:01,/name,1\n"
      "3,DAILY,All:day,5,,,,2024/05/01 05:00:00,,\n4,WEEKLY,Gacha:lot,1,9,,,,/name,\n");
  missions->Link(*MGachaGoods::Create("id,gacha_id,name\n5,2000,末班車招募/n\n"));
  const MMission::One &first = *missions->Get(1), &second = *missions->Get(2);
  EXPECT_EQ(first.task, MMission::Task::Gacha_lot);
  // The name goes in before the count, so the /n inside the draw's name becomes 10 too. The draw
  // is found by its gacha_id 2000, not by its row 5.
  EXPECT_EQ(first.text, "用末班車招募10抽10次");
  // An end equal to the start is moved on by one day; mission 2 ends a second later than it starts
  // and is left as it is.
  EXPECT_EQ(first.end_date->ToFormattedString(), "2024/05/02 05:00:00");
  EXPECT_EQ(first.target_list[19], 7);
  // Kinds and tasks are case-sensitive: unknown ones become PERMANENT and 0, and a count of 0
  // becomes 1.
  EXPECT_EQ(std::tuple(second.type, second.task, second.count), std::tuple(MMission::Type::PERMANENT, 0, 1));
  EXPECT_EQ(second.end_date->ToFormattedString(), "2024/05/01 05:00:01");
  EXPECT_EQ(second.text, "/name");
  EXPECT_EQ(missions->Get(4)->text, "/name") << "no such draw";
  EXPECT_EQ(missions->MMissonCnt(MMission::Type::DAILY | MMission::Type::WEEKLY), 2);
  // True for a mission that another row names as its parent, not for one that has a parent.
  EXPECT_TRUE(missions->MyParentCheck(1));
  EXPECT_FALSE(missions->MyParentCheck(2));
}

TEST(MMissionReward, KnowsWhatItBrings) {
  const auto rewards =
      MMissionReward::Create("id,mission_id,dia,item_id,gallerybgm_id\n1,1,5,,\n2,1,,1001,\n3,2,,,4\n");
  using Kind = MMissionReward::REWARD_TYPE;
  // The first number is the mission, not the row: mission 1 gathers rows 1 and 2, and there is no
  // mission 3 although row 3 exists.
  const std::tuple<int, int, bool> cases[] = {{1, Kind::DIA, true},    {1, Kind::ITEM, true},
                                              {1, Kind::MUSIC, false}, {2, Kind::MUSIC, true},
                                              {2, 10, false},          {3, Kind::DIA, false}};
  for (const auto& [id, kind, expected] : cases)
    EXPECT_EQ(rewards->CheckType(id, kind), expected) << id << kind;
}

TEST(MLoginBonusCharaTable, GreetsInTurn) {
  SetCalendar("2024/05/10 12:00:00");
  const auto characters = MChara::Create("id\n1\n2\n3\n4\n");
  const auto greeters = MLoginBonusCharaTable::Create(
      "sort,chara_id,open_scenario,close_scenario,bg_id\n3,1,,,10\n1,2,1000003000,,20\n2,3,,1000003000,30\n"
      "1,4,3000,,40\n4,9,,,50\n0,1,1000009000,,60\n");
  const auto isRead = [](int kind, int id) { return kind == StoryType::MAIN && id == 3000; };
  const auto order = [&](int version) {
    ConstData::ServerVersion = version;
    std::vector<int> ids;
    for (const auto& one : greeters->GetList(*characters, isRead)) ids.push_back(one->chara_id);
    return ids;
  };
  // From this version on, story numbers carry their kind, so 1000003000 is the read main story
  // 3000. It opens character 2 and closes 3; the bare 3000 of character 4 does not match, and
  // character 9 does not exist.
  EXPECT_EQ(order(ConstData::Version_1_26_00), (std::vector{2, 1}));
  EXPECT_EQ(greeters->GetBG(1, *characters, isRead), 10);
  EXPECT_EQ(greeters->GetSortID(1), 3);
  // Below that version the numbers are bare ids: 3000 opens character 4, while 1000003000 matches
  // nothing and so neither opens 2 nor closes 3.
  EXPECT_EQ(order(12599), (std::vector{4, 3, 1}));
  ConstData::ServerVersion = 0;
}

}  // namespace
}  // namespace game
