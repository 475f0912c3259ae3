// From the start of the program to the home screen, and what can come between.
#include "game/player/UserData.h"
#include "tests/journeys/GameVisit.h"

namespace game {
namespace {

class TitleTest : public GameVisit {};

TEST_F(TitleTest, NewPlayersPassTermsAndNames) {
  pilot::Journey journey("title-first-run", Start());
  journey.WaitForPart("LogoCautionBack");
  journey.Shot("caution");
  journey.WaitForPart("LogoTtBack", 30);
  journey.Wait(1.5);
  journey.Shot("logo");
  journey.WaitForPart("LogoBrenmarkBack", 30);
  journey.Wait(1);
  journey.Shot("partner");
  journey.WaitForPart("Safe/Start", 60);
  journey.Wait(1);
  journey.Shot("title");
  journey.Tap("BgCanvas/Movie");
  journey.WaitForPart("ConventionCheck_Dialog");
  journey.Wait(0.5);
  journey.Shot("terms");
  journey.Tap("Btn_Rule/button_099_normal");
  journey.Wait(1);
  journey.Shot("terms-page");
  journey.Tap("basewin/Btn_OK");
  journey.Wait(1);
  journey.Tap("ConventionCheck_Dialog/Btn_OK");  // without agreeing
  journey.WaitForPart("Safe/Start");
  journey.Tap("BgCanvas/Movie");
  journey.Tap("Btn_Skip/check_002_on", {0.1f, 0.5f});
  journey.Shot("agreed");
  journey.Tap("ConventionCheck_Dialog/Btn_OK");
  journey.WaitForPart("NameChange/window_011");
  journey.Wait(0.5);
  journey.Shot("names");
}

}  // namespace
}  // namespace game
