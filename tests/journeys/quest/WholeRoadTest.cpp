/*
 * Goes from the home screen over the tab, the map and a once cancelled detail into a battle, and
 * then checks that no control of the map can be reached behind the stage.
 */
#include "tests/journeys/Controls.h"
#include "tests/journeys/quest/DetailVisit.h"
#include "tests/journeys/quest/QuestRoad.h"

namespace game {
namespace {

class WholeRoadTest : public QuestRoad {};

TEST_F(WholeRoadTest, LeadsFromTheTabToTheStart) {
  // In stage 1 this is both the area and the number of its quest.
  constexpr int HARBOUR = 8;
  pilot::Journey journey("whole-road", Start("rich"));
  GoHome(journey);
  OpenNode(journey, 1, HARBOUR);
  DetailRoad::TapWhenIn(journey, DetailRoad::Ticket("CancelButton"));
  Settle(journey);
  TapPoint(journey, HARBOUR);
  journey.Wait(1.5);
  journey.Shot("ticket");
  DetailRoad::StartBattle(journey);
  WithPlayer([&](sample::Player& me) { EXPECT_EQ(me.performance.quest, HARBOUR); });
  journey.WaitForPart("CommandOrder/StartButton", 60);
  journey.Wait(3);
  for (const Control& control : ReachableControls())
    EXPECT_THAT(control.path, testing::Not(testing::StartsWith("MainQuestTop"))) << "behind the stage";
}

}  // namespace
}  // namespace game
