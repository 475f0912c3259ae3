// The way to the bingo night and its wheel.
#pragma once

#include "tests/journeys/quest/QuestRoad.h"

namespace game {

// Holds the steps that lead from the home screen to the bingo hub and on to its wheel. GoToHub
// runs the whole way, while EnterEvent expects the quest tab to be open already and OpenWheel
// expects the hub. The waits let a screen settle before the next tap.
class BingoVisit : public QuestRoad {
 protected:
  static constexpr int POINT = 11022, RUN = 2;
  static constexpr char TOP[] = "BingoEventTop/UICanvas/SafeArea/SystemEventTop";
  static constexpr char SPIN[] = "Roulette/Btn_Play", SKIP[] = "SafeArea/Btn_Skip";

  static void EnterEvent(pilot::Journey& journey) {
    journey.Tap(Ticket("EventQuest"));
    journey.Wait(1);
    journey.Tap("EventBanner_1/logo");
    journey.WaitForPart("BingoEventTop");
    Settle(journey, 3);
  }
  static void GoToHub(pilot::Journey& journey) {
    GoHome(journey);
    OpenTab(journey);
    EnterEvent(journey);
  }
  static void OpenWheel(pilot::Journey& journey) {
    journey.Tap("SystemEventTop/Btn_Bingo");
    journey.WaitForPart("BingoPlayScene");
    Settle(journey, 3);
  }
};

}  // namespace game
