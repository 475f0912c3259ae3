// The way to a walk, and how to meet somebody there.
#pragma once

#include "game/master/MasterData.h"
#include "game/walk/WalkScene.h"
#include "game/walk/data/MWalkMaxChara.h"
#include "tests/journeys/quest/QuestRoad.h"

namespace game {

class WalkVisit : public QuestRoad {
 protected:
  static constexpr char BALLOON[] = "Balloon/Balloon1", TO_LEFT[] = "safe/MoveLeft",
                        TO_RIGHT[] = "safe/MoveRight";

  static WalkScene& Walk() { return *scenes::FindAnywhere("WalkScene")->Get<WalkScene>(); }

  // From the home screen. All the stage's members are out.
  static void GoToWalk(pilot::Journey& journey, int stage) {
    MasterData::Get()->mWalkMaxChara =
        MWalkMaxChara::Create(Format("id,chapter,min,max1,max2\n1,{0},4,4,4\n", stage));
    OpenTab(journey);
    OpenMap(journey, stage);
    journey.Tap("Right/WalkButton");
    journey.WaitForPart(TO_RIGHT);
    journey.Wait(2);
  }

  static void WaitForEnsemble(pilot::Journey& journey) {
    journey.WaitFor(
        "two who play together",
        [] { return std::ranges::count(Walk().CharaLists, true, &WalkSlot::isInstFlag) >= 2; }, 3000);
  }
};

}  // namespace game
