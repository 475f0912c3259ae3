// The way to free practice, and through it.
#pragma once

#include "game/player/FreePracticeData.h"
#include "tests/journeys/people/HubVisit.h"

namespace game {

// Strings single taps together into the steps of a practice, with the paths of the parts they
// need. Each step relies on the one before: GoToPractice shows the list, Choose opens a deck from
// it, and FillDeck seats the members. StartPractice does the rest and returns with the practice
// running.
class PracticeVisit : public HubVisit {
 protected:
  static constexpr char ENTRY[] = "ButtonObj/CenterRight/Button4";
  static constexpr char MENUS[] = "FreePracticeSelect/window/ScrollV/ScrollV/Scroll/Content";
  static constexpr char SCALES[] = "音階三遍", WHOLE_PIECE[] = "整首走一次";
  static constexpr char START[] = "Window/Exits/Start", TO_RESULT[] = "Btn_Result/button",
                        RUNNING[] = "FreePracticeProcess/Buttons/Stop";

  static void GoToPractice(pilot::Journey& journey) {
    GoToHub(journey);
    Tap(journey, ENTRY, 3);
  }
  static void Choose(pilot::Journey& journey, const std::string& menu) { Tap(journey, RowWith(MENUS, menu)); }
  static void Confirm(pilot::Journey& journey) { Tap(journey, DIALOG_OK); }
  static void FillDeck(pilot::Journey& journey) {
    Tap(journey, "FreePracticeEdit/Window/Auto");
    // Filling the seats raises a question first, so they stay empty without this.
    Confirm(journey);
  }
  static void StartPractice(pilot::Journey& journey, const std::string& menu) {
    Choose(journey, menu);
    FillDeck(journey);
    journey.Tap(START);
    journey.WaitForPart(RUNNING);
    journey.Wait(2);
  }
};

}  // namespace game
