/*
 * Mission lists are sent as server replies, parsed and sorted into tabs, whose order, counters and
 * expiry are then checked. The fixture supplies the master rows; Fill must run before the tabs are
 * read, and the tests on time move the clock only after it.
 */
#include "game/mission/MissionTabs.h"

#include "tests/game/player/PlayerTest.h"

namespace game {
namespace {

class MissionTabsTest : public PlayerTest {
 protected:
  MissionTabs tabs;

  MissionTabsTest() {
    MasterData::Get()->mMission = MMission::Create(
        "id,sort_id,event_end_date\n1,5,\n2,5,\n3,5,2024/04/01 00:00:00\n4,1,\n5,9,\n6,1,\n7,1,\n");
  }
  void Fill(const std::string& missions) {
    std::vector<DBConnect::Mission> list;
    Send(connect->PickMissionList(0), R"({"code":0,"missionList":[)" + missions + "]}");
    DBConnect::GetMissionListReceive(connect->m_ResponseJson, list);
    tabs.Fill(list);
  }
};

TEST_F(MissionTabsTest, SortsAndCounts) {
  Fill(R"({"miid":3,"type":20,"stat":1},{"miid":2,"type":10,"stat":1},{"miid":1,"type":99,"stat":1},)"
       R"({"miid":4,"type":20,"stat":2},{"miid":5,"type":20},{"miid":6,"type":20,"stat":3},)"
       R"({"miid":7,"type":40,"stat":4},{"miid":99,"type":20,"stat":1})");
  std::vector<int> ids;
  for (const auto& mission : tabs.Ordered(MissionTabs::TabID::DAILY)) ids.push_back(mission->MissionID);
  // Types 10 and 99 land in the daily tab beside 20, and mission 99 is dropped for want of a
  // master row. State goes before sort_id: mission 4 has sort_id 1 but stat 2, and so stands
  // behind 5 with 9. Missions 1 to 3 tie and go by id.
  EXPECT_EQ(ids, (std::vector{1, 2, 3, 5, 4, 6}));
  EXPECT_EQ(tabs.Ordered(MissionTabs::TabID::LIMITED).size(), 1u);
  EXPECT_EQ(tabs.Achieved[MissionTabs::TabID::DAILY], 4);
  EXPECT_EQ(tabs.NewCount[MissionTabs::TabID::DAILY], 3);
  EXPECT_EQ(tabs.NewTotal(), 3);
}

TEST_F(MissionTabsTest, TellsWhenADayHasRunOut) {
  Fill(R"({"miid":1,"type":20,"rest":600},{"miid":2,"type":60,"rest":600})");
  const auto daily = tabs.MissionLists[MissionTabs::TabID::DAILY].at(0);
  const auto main = tabs.MissionLists[MissionTabs::TabID::MAIN].at(0);
  // The 600 seconds count from the filling, and the last of them is not yet too late. The main
  // mission has the same rest but does not run out.
  SetCalendar("2024/03/05 12:10:00");
  EXPECT_FALSE(tabs.IsRecieveLimitTime(daily.get()));
  SetCalendar("2024/03/05 12:10:02");
  EXPECT_TRUE(tabs.IsRecieveLimitTime(daily.get()));
  EXPECT_FALSE(tabs.IsRecieveLimitTime(main.get()));
  EXPECT_FALSE(tabs.IsRecieveLimitTime(nullptr));
}

}  // namespace
}  // namespace game
