// The debug menu itself: its gate and its switches.
#include "tests/journeys/debug/TesterVisit.h"

namespace game {
namespace {

using DebugMenuJourney = TesterVisit;

TEST_F(DebugMenuJourney, APlayerSeesNoWayIn) {
  pilot::Journey journey("debug-closed", Start("done"));
  GoHome(journey);
  EXPECT_TRUE(scenes::FindAnywhere(DEBUG_BUTTON));
  EXPECT_FALSE(IsShown(DEBUG_BUTTON));
}

TEST_F(DebugMenuJourney, SwitchesShowAndHideTheDisplays) {
  pilot::Journey journey("debug-menu", StartAsTester("done"));
  GoHome(journey);
  journey.Shot("home");
  OpenMenu(journey);
  journey.Shot("menu");
  for (const char* label : {"FPS", "播放中的BGM", "Debug功能顯示"}) OpenCommand(journey, label);
  EXPECT_TRUE(IsShown("Debug/Fps"));
  EXPECT_TRUE(IsShown("Debug/SoundList"));
  ScrollToRow(journey, std::string(MENU) + "/Window", "Debug功能顯示\nOFF");
  journey.Shot("switches");

  // Unseen, the button still opens the menu.
  LeaveMenu(journey);
  EXPECT_EQ(scenes::FindAnywhere(DEBUG_BUTTON)->Parent()->Get<CanvasGroup>()->Alpha(), 0);
  OpenMenu(journey);
  OpenCommand(journey, "FPS");
  EXPECT_FALSE(IsShown("Debug/Fps"));
}

}  // namespace
}  // namespace game
