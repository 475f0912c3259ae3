/*
 * Checks how the record of played quests is filled, grows and is read. LoadQuestListDB replaces
 * the record with the server's list, ClearMap and the Update methods change it node by node, and
 * FinishQuestDB and SkipQuestDB take in the results of a run. QuestReward and QuestSkipReward read
 * the same kind of reply for display. Daily copies are written to their twin, so several tests
 * look at node 51 after using 61.
 */
#include "game/card/data/MCharaTrustRewardCSV.h"
#include "game/event/data/MEventSchedule.h"
#include "game/master/data/MItem.h"
#include "game/player/ClearMapInfo.h"
#include "game/player/QuestScore.h"
#include "game/player/QuestSkipReward.h"
#include "game/quest/data/MMainQuest.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/quest/data/MMainQuestPickup.h"
#include "game/story/data/MStorySubEventData.h"
#include "tests/game/player/CardTest.h"

namespace game {
namespace {

// Stage 1 with three nodes, the last of them a concert; stage 2; local stage 5, whose node 51 has a daily
// copy 61, and a copy 62 without a twin.
class QuestsTest : public CardTest {
 protected:
  QuestsTest() {
    tables->mMainQuest = MMainQuest::Create("type,stage_id,implementation_id\n1,1,\n1,2,\n2,5,\n");
    tables->mMainQuestArea = MMainQuestArea::Create(
        "quest_id,stage_id,area_id,is_pickup,max_fan,fan_area,area_type,card_exp,bgm\n"
        "1,1,1,0,100,7,0,5,6\n2,1,2,0,300,7,0,5\n3,1,3,0,50,7,2,5\n21,2,1,0,0,0,0,5\n"
        "51,5,1,0,100,0,0,5\n61,5,1,1,100,0,0,5\n62,5,2,1,100,0,0,5\n");
    tables->mMainQuestPickup = MMainQuestPickup::Create("id,pickup_stage_id1,pickup_stage_id2\n4,5,0\n");
  }
  // Puts a node's record into one line; "none" means that no entry exists, which differs from an
  // entry that is still open.
  std::string Record(int quest_id) const {  // cleared, stars, rank, fans
    const auto one = user->GetClearMapInfo(quest_id);
    return one ? Format("{0} {1} {2} {3}", one->m_IsClear ? "cleared" : "open", one->m_ClearMission,
                        one->m_BestRank, one->m_Fan)
               : "none";
  }
};

TEST_F(QuestsTest, ReadsTheListOfQuests) {
  user->LoadQuestListDB(Json(
      R"({"questList":[{"quid":1,"cl":1,"star1":1,"star2":2,"star3":3,"scrrnk":4,"fancnt":120},
                       {"quid":3,"cl":1},{"quid":51,"cl":1},{"quid":777,"cl":1,"fancnt":9}],
          "dailyQuestRewards":[{"quid":61,"cl":1},{"quid":61,"cl":1},{"quid":62,"cl":0}],
          "dailyQuestPickupID":4,"wlkcrids":[2],"pickupQuestRemissions":[{"quid":61,"remission":1},{"quid":62}],
          "dailyCountList":[{"quid":1,"cnt":3}],"bosslv":[{"bossid":201,"lv":1},{"bossid":201,"lv":2}]})"));
  // Stars are bits: star1 and star3 give 1 + 4, while the value 2 sent for star2 does not set its
  // bit. The 120 fans are cut to the node's 100.
  EXPECT_EQ(Record(1), "cleared 5 4 100");
  // A quest unknown to the tables is kept, but without a maximum it gets no fans.
  EXPECT_EQ(Record(777), "cleared 0 0 0");
  EXPECT_EQ(std::pair(user->m_LastStage, user->m_LastArea), std::pair(2, 1))
      << "the stage after the last node";
  // The reply names 61 twice and it is kept once; 62 came with cl 0.
  EXPECT_EQ(user->m_ClearLocalQuest, std::vector{61});
  // Node 51 counts as cleared today through its copy 61.
  EXPECT_TRUE(user->IsClearMapToday(61) && !user->IsClearMapToday(62) && user->IsClearMapToday(51));
  EXPECT_TRUE(user->IsPickupStage(5));
  EXPECT_TRUE(user->IsPlayedPickupToday(61) && !user->IsPlayedPickupToday(62));
  EXPECT_TRUE(user->ChackWalkItemGet(2));
  EXPECT_EQ(user->QuestPlayCount(1), 3);
  EXPECT_EQ(user->GetBossLv(201), 2);
  EXPECT_TRUE(user->m_IsLoadQuestList());

  ConstData::ServerVersion = 10999;
  // The new list replaces the old one whole, so quest 1 is gone and the road starts over. This
  // older server's boss levels are not taken.
  user->LoadQuestListDB(Json(R"({"bosslv":[{"bossid":201,"lv":2}]})"));
  EXPECT_EQ(Record(1), "none");
  EXPECT_EQ(std::pair(user->m_LastStage, user->m_LastArea), std::pair(1, 1));
  EXPECT_EQ(user->GetBossLv(201), 0);
}

TEST_F(QuestsTest, TheListGrowsOldAtFiveAndAtMidnight) {
  struct Case {
    const char *fetched, *now;
    bool is_current;
  };
  // Each case stands on a boundary: the list is stale in the very second of five o'clock or
  // midnight, and good up to the second before.
  const Case cases[] = {{"2024/03/05 04:59:59", "2024/03/05 05:00:00", false},
                        {"2024/03/05 05:00:00", "2024/03/05 23:59:59", true},
                        {"2024/03/05 23:59:59", "2024/03/06 00:00:00", false}};
  for (const Case& one : cases) {
    user->m_QuestLastUpdateDate = Date(one.fetched);
    SetCalendar(one.now);
    EXPECT_EQ(user->m_IsLoadQuestList(), one.is_current) << one.now;
  }
}

TEST_F(QuestsTest, KeepsTheBestOfEachNode) {
  user->ClearMap(1, 2, 3, 60);
  // The weaker run still adds: the stars 2 and 1 join to 3, the better rank 3 stays, and the fans
  // sum to 90.
  user->ClearMap(1, 1, 2, 30, false);
  EXPECT_EQ(Record(1), "cleared 3 3 90");
  // Must stop at max_fan without the sum wrapping round.
  user->UpdateFan(1, 2'147'483'647);
  EXPECT_EQ(Record(1), "cleared 3 3 100");
  EXPECT_EQ(user->GetQuestFanCompleteRate(1), 1);
  // Nodes 1 and 2 have 100 of 400 fans.
  EXPECT_EQ(user->GetStageFanCompleteRate(1), 0.25f) << "without the concert";
  // Stars alone create an entry but do not clear the node.
  user->UpdateClearMission(2, 4);
  EXPECT_EQ(Record(2), "open 4 0 0");
  EXPECT_EQ(user->GetClearMapMission(2), 4);
  user->UpdateFan(3, 20);
  // The sum over fan area 7 does include the concert: 100 + 20.
  EXPECT_EQ(user->GetAllFan(7), 120);

  // A daily copy counts for its twin.
  user->ClearMap(61, 1, 4, 10);
  // Without a twin there is nowhere to record it, so this run leaves no trace.
  user->ClearMap(62, 1, 4, 10);
  EXPECT_EQ(Record(51), "cleared 1 4 10");
  EXPECT_EQ(Record(61) + Record(62), "nonenone");
  EXPECT_EQ(user->BestQuestClearRank(61), 4);
  EXPECT_EQ(user->m_ClearLocalQuest, std::vector{61});
  EXPECT_EQ(user->GetQuestFanCompleteRate(61), 0.1f);
  user->ResetQuest();
  EXPECT_EQ(Record(1), "none");
}

TEST_F(QuestsTest, TheMapOpensAtTheNewestNode) {
  // Replaces the whole record with the given list and returns the node the map should show.
  const auto latest = [&](const std::string& list) {
    user->m_ClearMapInfo->LoadDB(Json(R"({"l":[)" + list + "]}").getJSON2Array("l"));
    return user->m_ClearMapInfo->LatestQuest();
  };
  EXPECT_EQ(latest(""), 0);
  EXPECT_EQ(latest(R"({"quid":51,"cl":1})"), 0);
  // The order of the list does not matter, and a cleared node inside a stage stays the newest.
  // Only the end of a stage, node 3, leads on to the next one, 21.
  EXPECT_EQ(latest(R"({"quid":2,"cl":1},{"quid":1,"cl":1})"), 2);
  EXPECT_EQ(latest(R"({"quid":3})"), 3);
  EXPECT_EQ(latest(R"({"quid":3,"cl":1})"), 21);
  // An unreleased next node holds the map at the last one reached.
  tables->mMainQuestArea->Get(21)->implementation = Date("2099/01/01");
  EXPECT_EQ(latest(R"({"quid":3,"cl":1})"), 3);
}

// Members without the outer braces, so that a test can put its bonuses in front. The numbers are
// new totals, not gains.
constexpr char FINISHED[] =
    R"("rnk":3,"exp":7,"cards":[{"slid":1,"lv":5,"exp":2,"tlv":1,"texp":3},{"slid":9,"lv":5}],
       "mny":600,"fgem":30,"frpt":20,"fancnt":500,"afbgmexp":40,"afdailycnt":2,
       "unlockedStories":[{"type":10,"id":5},{"type":20,"id":1001},{"type":30,"id":101}],
       "rcvcrtstrwdids":[8],"generalCampaignQuestList":[{"questID":1,"count":2}],
       "frcnt":4,"frmxcnt":50)";

TEST_F(QuestsTest, TheEndOfAQuestBringsNewTotalsAndBonuses) {
  tables->mCard = MCard::Create("card_id,chara_id\n100,1\n");
  tables->mItem = MItem::Create("id,limit,add_up\n1,999,0\n2,999,1\n");
  // The id is made of the story's type 20 and its id 1001 filled up to eight digits, which is how
  // the unlocked story finds its character.
  tables->mStorySubEventData = MStorySubEventData::Create("id,chara_id\n2000001001,1\n");
  tables->mCharaTrustRewardCSV = MCharaTrustRewardCSV::Create("id,chara_id\n8,1\n");
  Own(R"({"slid":1,"cdid":100,"lv":4})");
  user->m_SelectStage = 1;
  user->FinishQuestDB(1, Json(R"({"bonuses":[{"reason":1,"items":[{"id":1,"qty":2},{"id":2,"qty":3}]},
      {"reason":8,"items":[{"id":1,"qty":4}]}],"items":[{"id":1,"qty":6},{"id":2,"qty":9}],)" +
                              std::string(FINISHED) + "}"));
  EXPECT_EQ(user->playerLv, 3);
  EXPECT_EQ(user->GetHave(1)->Level, 5);
  EXPECT_EQ(user->money, 600);
  // The fans are cut to 100, and the node stays open: this call takes over the fan count but does
  // not clear the quest.
  EXPECT_EQ(Record(1), "open 0 0 100");
  EXPECT_EQ(user->GetBattleBgm(6)->m_Exp, 40);
  EXPECT_EQ(user->QuestPlayCount(1), 2);
  EXPECT_EQ(user->HaveItemNum(1), 6);
  EXPECT_EQ(user->HaveItemNum(2), 9) << "the server's total";
  // The running totals come from the bonuses. Item 2 adds up and gets its 3; item 1 does not, and
  // counts only the 4 given for reason 8.
  EXPECT_EQ(user->TotalItemNum(1), 4);
  EXPECT_EQ(user->TotalItemNum(2), 3);
  EXPECT_EQ(user->GetReleaseElement(UserData::ReleaseCategory::CARD_STORY), std::vector{101});
  EXPECT_EQ(user->GetReleaseElementCharaTrust(1).size(), 2u) << "a story and a reward";
  EXPECT_TRUE(user->GetReleaseElement(UserData::ReleaseCategory::MAIN_STORY).empty());
  EXPECT_EQ(user->CheckGeneralCampaignLpDownCount(1), 2);
  EXPECT_EQ(TemporaryData::Get()->m_FrinedMax, 50);
  EXPECT_EQ(std::ranges::count(screen.calls, "local quest 1"), 1);

  const std::string run = R"({"bonuses":[{"reason":1,"items":[{"id":1,"qty":1}]}]})";
  // These runs bring no item totals, so the gains are added instead: 6 + 1 + 1 + 1.
  user->SkipQuestDB(1, Json(R"({"skips":[)" + run + "," + run + "," + run + "]}"));
  EXPECT_EQ(user->HaveItemNum(1), 9);
  EXPECT_EQ(user->QuestPlayCount(1), 2) << "not told";
  EXPECT_EQ(user->money, 0) << "what is not told is none";
}

TEST_F(QuestsTest, SortsRewardsByTheirReason) {
  const std::string reply =
      R"("addexp":1,"cdaddexp":8,"cdinfexp":3,"evtptrwdids":[5,6],"evtptup":{"card":7,"boss":8},
         "bonuses":[{"reason":1,"fgem":50,"mny":1000,"items":[{"id":3,"qty":4},{"id":5,"qty":6}]},{"reason":1},
                    {"reason":11,"mny":5},{"reason":10,"mny":9},{"reason":1,"mny":2}])";
  QuestReward reward;
  reward.LoadDB(Json("{" + reply + "}"));
  std::string drops;
  for (const auto& one : reward.m_Drop) {
    drops += Format("{0}/{1}/{2}x{3} ", one.m_Dia, one.m_Money, one.m_ItemID, one.m_ItemNum);
  }
  // A bonus is split into one drop for each kind of thing it holds, so the first makes four. The
  // empty one makes none, and reasons 10 and 11 stay out of the drops.
  EXPECT_EQ(drops, "50/0/0x0 0/1000/0x0 0/0/3x4 0/0/5x6 0/2/0x0 ");
  EXPECT_EQ(reward.m_CampaignTicket.size(), 1u);
  EXPECT_EQ(reward.m_InfCardExp, 3);
  EXPECT_EQ(reward.m_EvtPtUpBoss, 8);

  // A reference to the shared object, so the later Reset and loads act on what the game itself
  // would show.
  QuestSkipReward& skip = *TemporaryData::Get()->m_QuestSkipReward;
  const JSON2Object skipped =
      Json(R"({"cdaddexp":16,"evtptrwdids":[5],"skips":[{)" + reply + "},{" + reply + "}]}");
  skip.m_TotalPlayerExp = 12;
  skip.LoadDB(skipped);
  EXPECT_TRUE(skip.m_Reward.empty()) << "no quest is selected";
  user->m_SelectQuest = 1;
  skip.LoadDB(skipped);
  ASSERT_EQ(skip.m_Reward.size(), 2u);
  EXPECT_EQ(skip.m_Reward[1].m_CardExp, 8);
  // For this older server the card experience is the node's card_exp of 5, not the 8 in the reply.
  ConstData::ServerVersion = 11099;
  user->playerLv = 4;
  skip.Reset();
  skip.LoadDB(skipped);
  EXPECT_EQ(skip.m_Reward.at(1).m_CardExp, 5) << "as the node says";
  // Taken from the outer reply, not from the 5 and 6 that each run lists.
  EXPECT_EQ(skip.m_EventReward, std::vector{5});
  EXPECT_EQ(skip.m_BeforePlayerLv, 4);
  EXPECT_EQ(skip.m_TotalPlayerExp, 12);
}

}  // namespace
}  // namespace game
