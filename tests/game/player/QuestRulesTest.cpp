/*
 * Checks the rules by which quests open, what their runs cost, and which rank a concert will
 * bring. Small tables describe the stages; ClearMap then records progress, and the questions about
 * areas, stages and hard twins are answered from the two together. One test walks the sample
 * tables to show that every main node can be reached. The cost and concert tests run tables of
 * cases, each setting up its state before it asks.
 */
#include "game/master/data/MItem.h"
#include "game/player/ClearMapInfo.h"
#include "game/quest/data/MMainQuest.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/quest/data/MMainQuestBgm.h"
#include "game/quest/data/ScoreRank.h"
#include "game/util/Kinds.h"
#include "sample/check/FolderTables.h"
#include "tests/game/player/PlayerTest.h"

namespace game {
namespace {

class QuestRulesTest : public PlayerTest {
 protected:
  MasterData* tables = MasterData::Get();
};

// Main stages 1 to 3 with the hard twins 1001 and 1002, local stage 5, event stage 20 with its hard twin 21.
class OpenQuestsTest : public QuestRulesTest {
 protected:
  OpenQuestsTest() {
    tables->mMainQuest = MMainQuest::Create(
        "type,stage_id,hard_base_stage,hard_release_flag\n1,1,0,0\n1,2,0,0\n1,3,0,0\n1,4,0,0\n1,1001,1,0\n"
        "1,1002,2,0\n2,5,0,0\n3,20,0,0\n3,21,20,0\n");
    // Nodes 51 and 61 share stage 5 and area 1, which makes 61 the daily copy of 51. Node 62
    // stands in area 2 without such a twin.
    tables->mMainQuestArea = MMainQuestArea::Create(
        "quest_id,stage_id,area_id,is_pickup\n1,1,1,0\n2,1,2,0\n3,2,1,0\n4,3,1,0\n51,5,1,0\n61,5,1,1\n62,5,2,"
        "1\n"
        "101,1001,1,0\n102,1002,1,0\n201,20,1,0\n211,21,1,0\n");
  }
  void Clear(const std::vector<int>& quests) {
    for (const int id : quests) user->ClearMap(id, 0, 1);
  }
  // Asks about each node in the table, so a test sees what has opened and also that nothing else
  // has.
  std::vector<int> Open() const {
    return tables->mMainQuestArea->KeysWhere(
        [&](const auto& one) { return user->IsOpenedQuest(one.quest_id); });
  }
};

TEST_F(OpenQuestsTest, OneOpensTheNext) {
  EXPECT_EQ(Open(), std::vector{1});
  Clear({1});
  EXPECT_EQ(Open(), (std::vector{1, 2}));
  // Local node 51 is missing from Open(), yet its area counts as opened: IsAreaOpened and
  // IsOpenedQuest differ on local stages.
  EXPECT_TRUE(user->IsAreaOpened(1, 2) && !user->IsAreaOpened(2, 1) && user->IsAreaOpened(5, 1));
  EXPECT_EQ(user->GetProgressStage(), 1);
  Clear({2});
  EXPECT_EQ(Open(), (std::vector{1, 2, 3}));
  EXPECT_TRUE(user->IsStageOpened(2) && !user->IsStageOpened(3) && !user->IsStageOpened(99));
  EXPECT_EQ(user->GetProgressStage(), 2);
  // Node 3 ends stage 2. Hard stage 1001 also needs stage 3, which is node 4, even though its own
  // base stage 1 is long cleared.
  Clear({3});
  EXPECT_FALSE(user->IsOpenHardStage(1001)) << "hard stages wait for the third";
  Clear({4});
  EXPECT_EQ(user->GetProgressStage(), 4) << "the stage after the last";
  // The question may be put with the hard stage or with its base: 1001 and 1 mean the same.
  EXPECT_TRUE(user->IsOpenHardStage(1001) && user->IsOpenHardStage(1));
  EXPECT_FALSE(user->IsOpenHardStage(1002)) << "its forerunner is not cleared";
  Clear({101});
  EXPECT_TRUE(user->IsOpenHardStage(2));
  EXPECT_TRUE(user->IsOpenedQuest(102));

  EXPECT_FALSE(user->IsOpenHardStage(20));
  // The flag alone opens the event's hard stage; nothing of stage 20 has been cleared. At server
  // version 12399 the flag has no effect.
  tables->mMainQuest->Get(21)->hard_release_flag = true;
  EXPECT_TRUE(user->IsOpenHardStage(20) && user->IsOpenedQuest(211));
  ConstData::ServerVersion = 12399;
  EXPECT_FALSE(user->IsOpenHardStage(20) || user->IsOpenedQuest(211));
}

TEST_F(OpenQuestsTest, ALocalNodeIsClearedByEitherCopy) {
  EXPECT_FALSE(user->IsClearMap(51));
  // Clearing the copy counts for both, because they share stage and area.
  user->ClearMap(61, 0, 1);
  EXPECT_TRUE(user->IsClearMap(51) && user->IsClearMap(61));
  EXPECT_FALSE(user->IsClearMap(62));
  // The release date is looked at when asked, so a recorded clearance stops counting for a stage
  // that is not out.
  tables->mMainQuest->Get(5)->implementation = Date("2099/01/01");
  EXPECT_FALSE(user->IsClearMap(51)) << "not released";
}

// In the sample world a player who clears whatever is open comes everywhere.
TEST_F(QuestRulesTest, TheRoadHasNoGap) {
  Run(tables->LoadAssetCsv(std::make_shared<sample::FolderTables>("sample/tables")));
  std::vector<int> closed = tables->mMainQuestArea->KeysWhere(
      [&](const auto& node) { return !node.is_pickup && tables->mMainQuest->Get(node.stage_id)->type == 1; });
  EXPECT_EQ(user->GetProgressStage(), 1);
  // Repeats until a pass opens nothing more. A node left in the list at the end could not be
  // reached by any order of play.
  for (std::size_t before = 0; closed.size() != before;) {
    before = closed.size();
    // The predicate also clears the node it removes, which may open later nodes within the same
    // pass. Those standing earlier in the list get their turn in the next one.
    std::erase_if(closed, [&](int id) {
      const auto node = tables->mMainQuestArea->Get(id);
      const bool is_hard = tables->mMainQuest->IsMainHardQuest(node->stage_id);
      // A hard node needs both its place on the road and its stage opened.
      const bool is_open = user->IsAreaOpened(node->stage_id, node->area_id) &&
                           (!is_hard || user->IsOpenHardStage(node->stage_id));
      if (is_open) user->ClearMap(id, 0, ScoreRank::B);
      return is_open;
    });
  }
  EXPECT_EQ(closed, std::vector<int>());
  EXPECT_EQ(user->GetProgressStage(), 3);
}

TEST_F(QuestRulesTest, CostsLp) {
  tables->mMainQuest = MMainQuest::Create("type,stage_id\n1,1\n2,5\n3,9\n");
  tables->mItem = MItem::Create("id,item_type,limit\n5001,5,999\n");
  Texts({{"max_skip_count", 10}});
  constexpr int LIMITED = 1, FIRST = 2, ALWAYS = 3;
  struct Case {
    int stage, cost, day_limit;
    int lp, tickets, tries;
    int campaign, rate, left;  // of the campaign
    bool again;                // cleared, and played today
    bool fits;
    int lp_cost, used;
  };
  // The runs are the least of tries, tickets, plays left today, max_skip_count and what the LP can
  // pay. In the first case 10 LP at 3 each pay for 3 runs, so 9 LP and 3 tickets. The rate is the
  // percentage still to be paid, rounded down: 9 at 75 costs 6. FIRST lowers one run, 5 + 10 + 10
  // = 25, and LIMITED as many as are left, 5 + 5 + 10 = 20. On stage 5 the free run comes before
  // the campaign: 0 + 5 + 5 = 10.
  const Case cases[] = {
      {1, 3, 0, 10, 5, 5, 0, 0, 0, false, true, 9, 3},
      {1, 3, 0, 2, 5, 5, 0, 0, 0, false, false, 3, 0},
      {1, 10, 0, 25, 0, 5, 0, 0, 0, false, true, 10, 0},    // without tickets: one run, played by hand
      {1, 1, 0, 99, 50, 50, 0, 0, 0, false, true, 10, 10},  // never more than ten
      {1, 10, 3, 99, 9, 9, 0, 0, 0, false, true, 10, 1},    // two of three plays are over
      {1, 10, 2, 99, 9, 9, 0, 0, 0, false, false, 10, 0},
      {1, 10, 0, 99, 3, 3, FIRST, 50, 0, false, true, 25, 3},
      {1, 10, 0, 99, 3, 3, FIRST, 50, 0, true, true, 30, 3},
      {1, 10, 0, 99, 3, 3, LIMITED, 50, 2, false, true, 20, 3},
      {1, 10, 0, 99, 3, 3, LIMITED, 50, 0, false, true, 30, 3},
      {1, 10, 0, 99, 3, 3, ALWAYS, 50, 0, false, true, 15, 3},
      {1, 9, 0, 99, 1, 1, ALWAYS, 75, 0, false, true, 6, 1},
      {5, 10, 0, 99, 3, 3, 0, 0, 0, false, true, 20, 3},  // the first run of the day is free
      {5, 10, 0, 0, 3, 3, 0, 0, 0, false, true, 0, 1},
      {5, 10, 0, 99, 3, 3, 0, 0, 0, true, true, 30, 3},
      {5, 10, 0, 99, 3, 3, ALWAYS, 50, 0, false, true, 10, 3},
      {5, 5, 0, 3, 0, 1, ALWAYS, 50, 0, true, true, 2, 0},
      {9, 10, 0, 99, 3, 3, 0, 0, 0, false, true, 30, 3},
      {9, 10, 0, 99, 3, 3, ALWAYS, 50, 0, false, true, 15, 3},
  };
  for (const Case& one : cases) {
    tables->mMainQuestArea =
        MMainQuestArea::Create(Format("quest_id,stage_id,area_id,stamina,day_limit\n7,{0},1,{1},{2}\n",
                                      one.stage, one.cost, one.day_limit));
    // Loading the list also wipes what the case before has played; otherwise the free run of stage
    // 5 would already be gone after a case with again set.
    user->LoadQuestListDB(Json(R"({"dailyCountList":[{"quid":7,"cnt":2}]})"));
    user->m_PickupStageID = {5};
    if (one.again) {
      user->ClearMap(7, 0, 1);
      user->PlayPickup(7);
    }
    // A case without a campaign still sends an entry, with kind 0 and rate 0, and that must leave
    // the cost whole. The end is a minute ahead so that the campaign is running.
    user->LoadGeneralCampaignListDB(Json(
        Format(R"({"generalCampaignList":[{"type":3,"param1":{3},"param4":{0},"rate":{1},"enddt":{2}}],)",
               one.campaign, one.rate, Util::SvrDate().GetUnixTime() + 60,
               tables->mMainQuest->Get(one.stage)->type) +
        Format(R"("generalCampaignQuestList":[{"questID":7,"count":{0}}]})", one.left)));
    user->stamina = one.lp;
    user->SetItem(5001, one.tickets);
    // Values that no case expects, so an output left unwritten shows up.
    int lp_cost = -1, used = -1;
    const bool fits =
        user->CalcLPCostAndSkipTicketNum(tables->mMainQuestArea->Get(7), one.tries, lp_cost, used);
    EXPECT_EQ(std::tuple(fits, lp_cost, used), std::tuple(one.fits, one.lp_cost, one.used))
        << "case " << &one - cases;
  }
}

TEST_F(QuestRulesTest, ForecastsAConcert) {
  // The rates are percentages for ranks B and S. The scores turn three ranks into points, and the
  // totals say how many points make each final rank.
  Texts({{"concert_music_rate_rank_B", 30},
         {"concert_music_rate_rank_S", 80},
         {"concert_fan_rate_rank_B", 30},
         {"concert_fan_rate_rank_S", 80},
         {"concert_rank_C_score", 1},
         {"concert_rank_B_score", 2},
         {"concert_rank_A_score", 3},
         {"concert_rank_S_score", 4},
         {"concert_total_rank_B", 6},
         {"concert_total_rank_A", 8},
         {"concert_total_rank_S", 10},
         {"concert_total_rank_SS", 11},
         {"concert_total_rank_SSS", 12}});
  tables->mMainQuest = MMainQuest::Create("type,stage_id\n1,1\n");
  // Node 2 is the concert. Its own max_fan is 0, for its fan rank comes from node 1 of the same
  // stage.
  tables->mMainQuestArea = MMainQuestArea::Create(
      "quest_id,stage_id,area_id,max_fan,bgm,area_type,total_rank_B,total_rank_S\n"
      "1,1,1,100,0,0,0,0\n2,1,2,0,3,2,4000,8000\n");
  tables->mMainQuestBgm = MMainQuestBgm::Create("id,max_exp\n3,1000\n");
  struct Case {
    int deck, music, fans;
    int deck_rank, music_rank, fan_rank, total;
  };
  using namespace ScoreRank;
  // Rank A begins halfway between B and S: at 6000 for the deck and at 55 percent for music and
  // fans. The third case has A, B and A, 3 + 2 + 3 = 8 points, which is A. Three S give 12 and so
  // SSS.
  const Case cases[] = {{3999, 299, 29, C, C, C, C},  {4000, 300, 30, B, B, B, B},
                        {6000, 500, 55, A, B, A, A},  {8000, 550, 79, S, A, A, S},
                        {8000, 799, 80, S, A, S, SS}, {8000, 800, 80, S, S, S, SSS}};
  for (const Case& one : cases) {
    user->m_HaveBattleBgm.Update(3, one.music);
    user->m_ClearMapInfo->SetFan(1, one.fans);
    EXPECT_EQ(user->ConcertDeckRank(2, one.deck), one.deck_rank) << one.deck;
    EXPECT_EQ(user->ConcertMusicRank(2), one.music_rank) << one.music;
    EXPECT_EQ(user->ConcertFanRank(2), one.fan_rank) << one.fans;
    EXPECT_EQ(user->ConcertTotalRank(2, one.deck), one.total) << one.deck;
  }
}

}  // namespace
}  // namespace game
