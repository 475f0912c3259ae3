/*
 * Mission helpers run on hand-made tables put into MasterData: the text of the time left, the sums
 * of rewards, the conditions of jumps and the tabs of titles. A test sets the tables its helper
 * reads before calling it. Jumps also depend on the cards given to the user, and their outcome is
 * read back from the shared JumpData.
 */
#include "game/card/data/MCard.h"
#include "game/event/data/MEventList.h"
#include "game/master/data/MChara.h"
#include "game/master/data/MItem.h"
#include "game/mission/MissionJumps.h"
#include "game/mission/MissionRewards.h"
#include "game/mission/MissionTabs.h"
#include "game/mission/TitleTabs.h"
#include "game/player/JumpData.h"
#include "tests/game/player/PlayerTest.h"

namespace game {
namespace {

class MissionRulesTest : public PlayerTest {
 protected:
  // Replaces the whole text table, so a test must name all its texts in one call.
  static void UseTexts(const std::string& lines) {
    MasterData::Get()->mUtility = MUtility::Create("kind,key,value\n" + lines);
  }
};

using Task = MMission::Task;
using To = MMission::Transition;

TEST_F(MissionRulesTest, TimeLeftIsToldDownToMinutes) {
  UseTexts("str,SYS_TXT_ATO,+\nstr,SYS_FMT_DAY,{0}d\nstr,SYS_FMT_HOUR,{0}h\nstr,SYS_FMT_MINUTE,{0}m\n");
  // 90061 is 86400 + 3600 + 60 + 1, and the odd second is dropped. Parts that are zero are
  // skipped, and below a minute even the prefix goes.
  EXPECT_EQ(MissionTabs::RemainingText(90061), "+1d1h1m");
  EXPECT_EQ(MissionTabs::RemainingText(86460), "+1d1m");
  EXPECT_EQ(MissionTabs::RemainingText(59), "");
}

TEST_F(MissionRulesTest, RewardsAreSummedByKind) {
  UseTexts("text,unit_text_dia,jewels\ntext,unit_text_money,coins\ntext,unit_text_friend_point,points\n");
  MasterData::Get()->mItem = MItem::Create("id,item_id,name\n12,12,bell\n");
  RewardTally tally;
  for (const MMissionReward::One& reward : {MMissionReward::One{.item_id = 12, .item_qty = 5},
                                            {.money = 300, .item_id = 12, .item_qty = 5},
                                            {.fp = 9},
                                            {.story_id = 1, .story_type = 99},
                                            {.dia = 7}})
    tally.RewardAllSum(reward);
  // The kinds have a fixed order: jewels lead although they were added last. The second reward
  // counts both as money and as item, giving 5 + 5 bells, and the story of type 99 leaves no line.
  EXPECT_EQ(tally.MakeAllReciveItems(), (std::vector<AllRewardItem>{{"jewels", 7, ItemType::DIA},
                                                                    {"coins", 300, ItemType::MONEY},
                                                                    {"points", 9, ItemType::FRIEND_POINT},
                                                                    {"bell", 10, ItemType::ITEM, 12}}));
}

TEST_F(MissionRulesTest, JumpsNeedTheirCards) {
  MasterData::Get()->mCard = MCard::Create("card_id,chara_id,rarity\n100,1,4\n200,2,4\n300,3,4\n");
  MasterData::Get()->mEventList = MEventList::Create("id,type\n1,1\n2,2\n3,101\n4,9\n");
  user->GetCard(5, 100);
  user->GetCard(6, 200);
  // The user owns cards 100 and 200, both of rarity 4, but not 300. One owned card in the list is
  // enough for a deck mission, and SCOUT_SLOT passes without any. The rarity task needs as many
  // fitting cards as its count: two will do for 2 but not for 3, and with target_etc 1 neither of
  // them fits.
  const struct {
    MMission::One mission;
    bool passes;
  } cases[] = {
      {{.task = Task::Card_Lv, .target_list = {100}}, true},
      {{.task = Task::Card_Lv, .target_list = {300}}, false},
      {{.task = Task::Quest_clear_bd, .target_list = {3}}, false},
      {{.task = Task::Card_Lv_rarity_cnt, .count = 2, .target_etc = 50, .target_list = {4}}, true},
      {{.task = Task::Card_Lv_rarity_cnt, .count = 3, .target_etc = 50, .target_list = {4}}, false},
      {{.task = Task::Card_Lv_rarity_cnt, .count = 1, .target_etc = 1, .target_list = {4}}, false},
      {{.task = Task::Quest_clear_deck, .target_list = {300, 200}}, true},
      {{.task = Task::Quest_clear_deck, .target_list = {300}}, false},
      {{.task = Task::Quest_clear_deck, .transition = To::SCOUT_SLOT, .target_list = {300}}, true},
      {{.task = Task::Card_trust_item}, false},
  };
  for (const auto& one : cases)
    EXPECT_EQ(!MissionJumps::JumpOrderError(one.mission), one.passes) << &one - cases;

  // The jump is kept in a shared instance, so a new one is made before and after to keep tests
  // apart.
  JumpData::CreateInstance();
  const auto jump = [](int event, int card) {
    MissionJumps::Record(std::make_shared<MMission::One>(MMission::One{.task = Task::Quest_clear_event_deck,
                                                                       .target_etc = event,
                                                                       .transition = To::SCOUT_SLOT,
                                                                       .target_list = {card}}),
                         3);
    return JumpData::MissionPoint();
  };
  // Elements of a braced list are evaluated from left to right, so the jumps are recorded in this
  // order. An owned card and an event of type 1, 2 or 101 replace the mission's own SCOUT_SLOT.
  // Type 9 leaves it, and so does the missing card 300, even for event 2.
  EXPECT_EQ((std::vector{jump(1, 100), jump(2, 100), jump(3, 100), jump(4, 100), jump(2, 300)}),
            (std::vector{To::EVENT_NORMAL, To::BINGO_TOP, To::EVENT_NORMAL, To::SCOUT_SLOT, To::SCOUT_SLOT}));
  JumpData::CreateInstance();
}

TEST_F(MissionRulesTest, TitlesFindTheirTabs) {
  MasterData::Get()->mAchievement = MAchievement::Create(
      "id,sort_id,tab_id,task,target\n1,2,1,1,\n2,1,1,1,\n3,1,2,8,77\n4,1,2,8,77\n5,1,2,14,\n6,1,2,15,\n7,1,"
      "3,1,\n8,1,3,1,\n9,1,4,1,\n");
  std::vector<DBConnect::AchievementData> titles;
  for (int id = 1; id <= 10; ++id) {
    titles.emplace_back(id);
    titles.back().isGet = titles.back().isNew = id == 2 || id == 4 || id == 8;
  }
  TitleTabs tabs;
  tabs.Fill(titles, {4, 0});
  std::vector<std::vector<int>> ids(3);
  for (int tab = 0; tab < 3; ++tab) {
    for (const auto& title : tabs.Lists[tab]) ids[tab].push_back(title->NowAchvID());
  }
  // Tab 1 goes by sort_id. Titles 3 and 4 share task and target, and the one already won stays.
  // Title 5 is left out while 6, also not won, is listed; 7 is not won, 9 has tab 4 and 10 has no
  // row.
  EXPECT_EQ(ids, (std::vector<std::vector<int>>{{2, 1}, {4, 6}, {8}}));
  // Title 4 is new as well but adds nothing to its tab's count; it is also the one named in the
  // second argument of Fill.
  EXPECT_EQ(tabs.TabNewsCount, (std::array{1, 0, 1}));
}

}  // namespace
}  // namespace game
