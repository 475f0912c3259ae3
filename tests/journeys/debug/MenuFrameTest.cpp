// The debug menu itself: its gate, its switches, and the way into and out of every command.
#include "tests/journeys/Controls.h"
#include "tests/journeys/debug/TesterVisit.h"

namespace game {
namespace {

using DebugMenuJourney = TesterVisit;

TEST_F(DebugMenuJourney, APlayerSeesNoWayIn) {
  pilot::Journey journey("debug-closed", Start("done"));
  // Started without the tester switches. The button belongs to the home screen for everybody, so
  // it is looked up as present and the gate shows only in its being inactive.
  GoHome(journey);
  EXPECT_FALSE(scenes::FindAnywhere("Mypage")->Need("UICanvas/RectMask/Debug/DebugButton")->ActiveInTree());
}

TEST_F(DebugMenuJourney, SwitchesShowAndHideTheDisplays) {
  pilot::Journey journey("debug-menu", StartAsTester("done"));
  GoHome(journey);
  journey.Shot("home");
  const Ref<Camera> header = scenes::FindAnywhere("Main/Camera/CommonCamera")->Get<Camera>();
  const float depth = header->Depth();
  OpenMenu(journey);
  journey.Shot("menu");
  for (const char* label : {"FPS", "播放中的BGM", "Debug功能顯示"}) OpenCommand(journey, label);
  EXPECT_TRUE(IsShown("Debug/Fps"));
  EXPECT_TRUE(IsShown("Debug/SoundList"));
  // A switch's caption carries its state on a second line, and ScrollToRow compares the whole
  // text. Finding this row therefore proves that the switch went to OFF; otherwise the journey
  // fails here.
  ScrollToRow(journey, std::string(MENU) + "/Window", "Debug功能顯示\nOFF");
  journey.Shot("switches");

  // Unseen, the button still opens the menu.
  LeaveMenu(journey);
  EXPECT_EQ(header->Depth(), depth);
  const Ref<Node> button = scenes::FindAnywhere(DEBUG_BUTTON);
  EXPECT_EQ(button->Parent()->Get<CanvasGroup>()->Alpha(), 0);
  journey.TapAt(ReachablePlace(*button).value());
  WaitForMenu(journey);
  OpenCommand(journey, "FPS");
  EXPECT_FALSE(IsShown("Debug/Fps"));
}

// By its own button where it has one; else by the back key.
void TryToLeave(pilot::Journey& journey) {
  const std::vector<Control> controls = ReachableControls();
  // The names are the outer loop, so a close button anywhere on the screen wins over a cancel
  // button, whatever the order of the controls.
  for (const char* name : {"/CloseButton", "/BackButton", "/CancelButton", "/Btn_Cancel"}) {
    for (const Control& control : controls) {
      if (control.path.find(name) != std::string::npos) return journey.TapAt(control.place);
    }
  }
  for (const Ref<Label>& label : scenes::All<Label>()) {
    const std::optional<Vec2> place = ReachablePlace(*label->GetNode()->Parent());
    if (label->Text() == "結束" && place) return journey.TapAt(*place);
  }
  journey.Back();
}

TEST_F(DebugMenuJourney, EveryCommandOpensAndCloses) {
  using enum DebugCommand;
  constexpr int TRIES = 40;
  pilot::Journey journey("debug-commands", StartAsTester("done"));
  GoToMenu(journey);
  std::vector<DebugExecPair> commands;
  for (const auto& row : ListDebugCommands()) commands.insert(commands.end(), row.begin(), row.end());
  // The cache command goes last; the others keep the menu's order.
  std::ranges::stable_partition(commands, [](const auto& command) { return command.exec != CACHE_TEST; });

  for (const DebugExecPair& command : commands) {
    SCOPED_TRACE(command.buttonName);
    const std::string before = command.Caption();
    OpenCommand(journey, command.buttonName);
    // A switch has to change its caption at once. The second press puts it back, so that later
    // commands run with the flags as they were.
    if (command.flag) {
      EXPECT_NE(command.Caption(), before);
      OpenCommand(journey, command.buttonName);
    }
    const bool opensNothing = command.flag || command.exec == FACEBOOK_LINK || command.exec == TWITTER_LINK;
    EXPECT_EQ(IsMenuIdle(), opensNothing);
    for (int tries = 0; tries < TRIES && !IsMenuIdle(); ++tries) {
      journey.Wait(0.7);
      // Looked at again after the wait, because a tool may have closed by itself meanwhile. The
      // menu has a BackButton too, and TryToLeave would then walk out of the menu.
      if (IsMenuIdle()) break;
      // With a question up, even rounds try to leave and odd rounds say yes, so a tool that reacts
      // to only one of them still gets closed.
      if (const char* yes = ShownQuestion(); yes && tries % 2 == 1) {
        journey.Tap(yes);
      } else {
        TryToLeave(journey);
      }
      journey.Wait(0.3);
    }
    WaitForMenu(journey);
  }
}

}  // namespace
}  // namespace game
