#include "sample/server/rules/Missions.h"

#include "tests/sample/server/RulesTest.h"

namespace sample {
namespace {

constexpr int PLAY_TODAY = 20000001, LOCAL_THIS_WEEK = 30000002, RANK_5 = 10000001, RANK_10 = 10000002,
              TILES = 60000001;
constexpr int OPEN = 0, ACHIEVED = 1, PAID = 2, MISSED = 3, UNLISTED = -1;

class MissionsTest : public RulesTest {
 protected:
  static void Pass(int hours) { clock::UseVirtual(clock::UnixSeconds() + hours * 3600); }
  void Count(int task, int amount, int target = 0) {
    CountForMissions({m_World->AllTables(), Me(), clock::UnixSeconds()}, task, amount, target);
  }
  Json Entry(int id) {
    for (const Json list = Ask(Prot::Mission_MissionList)["missionList"]; const Json& one : list) {
      if (one["miid"] == id) return one;
    }
    return {{"stat", UNLISTED}};
  }
  int StateOf(int id) { return Entry(id)["stat"]; }
  Json Receive(std::vector<int> ids) { return Ask(Prot::Mission_ReceiveRewards, {{"missionIDs", ids}}); }
};

TEST_F(MissionsTest, ABattleCountsIsToldAndIsPaidOnce) {
  Begin("done").missions.erase(PLAY_TODAY);
  const int waiting = Ask(Prot::Get_HomeInfo)["missionCount"];
  EXPECT_EQ(Receive({PLAY_TODAY, 7})["unreceivedMissionIDs"].size(), 2u);
  const int key = Ask(Prot::Quest_StartQuest, {{"quid", 4}})["key"];
  const Json end = Ask(Prot::Quest_FinishQuest, {{"quid", 4}, {"key", key}, {"cl", 1}});
  EXPECT_EQ(end["missionUpdates"][0], (Json{{"miid", PLAY_TODAY}, {"prg", 1}, {"stat", ACHIEVED}}));
  EXPECT_EQ(end["missionCount"], waiting + 1);
  EXPECT_FALSE(Ask(Prot::Get_HomeInfo).contains("missionUpdates"));

  const int money = Me().money;
  EXPECT_EQ(Receive({PLAY_TODAY, PLAY_TODAY})["receivedMissionIDs"].size(), 1u);
  EXPECT_EQ(Receive({PLAY_TODAY})["mny"], money + 500);
}

TEST_F(MissionsTest, DaysAndWeeksBeginAnew) {
  Begin("done");
  Count(Task::Quest_commit, 1);
  Count(Task::Quest_day, 5);
  Receive({PLAY_TODAY});
  EXPECT_EQ(Entry(PLAY_TODAY)["rest"], 18 * 3600);
  EXPECT_EQ(Entry(LOCAL_THIS_WEEK)["rest"], (6 * 24 + 18) * 3600);
  Pass(17);
  EXPECT_EQ(StateOf(PLAY_TODAY), PAID);
  Pass(1);
  EXPECT_EQ(StateOf(PLAY_TODAY), OPEN);
  Pass(6 * 24 - 1);
  EXPECT_EQ(StateOf(LOCAL_THIS_WEEK), ACHIEVED);
  Pass(1);
  EXPECT_EQ(StateOf(LOCAL_THIS_WEEK), OPEN);
}

TEST_F(MissionsTest, LimitedOnesCountTheirTargetUntilTheyEnd) {
  Begin("done");
  Count(Task::Item_get, 300, 2001);
  EXPECT_EQ(StateOf(TILES), OPEN);
  Pass(11 * 24);
  Count(Task::Item_get, 300, 11012);
  EXPECT_EQ(StateOf(TILES), MISSED);
  Pass(4 * 24);
  EXPECT_EQ(StateOf(TILES), UNLISTED);
}

TEST_F(MissionsTest, TheNextOneAndTheTitleComeWithTheReward) {
  Begin("done").rank = 10;
  EXPECT_EQ(StateOf(RANK_10), UNLISTED);
  EXPECT_EQ(Receive({RANK_10})["receivedMissionIDs"].size(), 0u);
  Me().jewels = 99'999'999;
  EXPECT_EQ(Receive({RANK_5})["unreceivedMissionIDs"].size(), 1u) << "there is no room";
  Me().jewels = 0;
  EXPECT_EQ(Receive({RANK_5})["achievementIDs"], Json::array({1001}));
  EXPECT_EQ(StateOf(RANK_10), ACHIEVED);
}

}  // namespace
}  // namespace sample
