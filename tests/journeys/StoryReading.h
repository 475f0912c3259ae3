// Reads stories as players do: tap by tap, with an answer to every question.
#pragma once

#include "tests/journeys/GameVisit.h"

namespace game {

class StoryReading : public GameVisit {
 protected:
  static constexpr char CHOICE[] = "SelectWindow/SelectPanel/Select";

  static bool IsPlaying() { return IsShown("SubEvent/Camera/BaseCamera"); }

  // What stands in the way of a tap on the page, if anything: the part that answers it.
  static std::string Question(int choice) {
    for (const std::string& part :
         {std::string(CHOICE) + std::to_string(choice) + "/button",
          std::string("HowToPlayDialog/win_var9_004_2/Next/btn_ok"),
          std::string("HowToPlayDialog/win_var9_004_2/Done/btn_cancel2"), std::string(DIALOG_OK),
          std::string("MovieSkipDialog/Window/OK"),
          std::string("StoryCharaSelect/Front/Canvas/partner_check/Btn_OK"),
          std::string("StoryCharaSelect/UICanvas/Window/FixScroll/CandidateRow/Candidate")}) {
      if (IsShown(part)) return part;
    }
    return "";
  }

  static void TurnPage(pilot::Journey& journey, const std::string& name, int choice) {
    if (!Question(choice).empty()) {
      journey.Wait(0.6);  // until it has come
      if (const std::string part = Question(choice); !part.empty()) {
        journey.Shot(name + "-question");
        journey.Tap(part);
      }
    } else {
      journey.TapAt({667, 300});
    }
    journey.Wait(0.5);
  }

  // To its end, with a picture after every so many taps.
  static void ReadOn(pilot::Journey& journey, const std::string& name, int choice, int every) {
    journey.WaitFor("the story " + name, IsPlaying, 60);
    for (int taps = 1; IsPlaying(); ++taps) {
      if (taps > 900) journey.Fail("the story " + name + " does not end");
      if (taps % every == 0) journey.Shot(name);
      TurnPage(journey, name, choice);
    }
  }
};

}  // namespace game
