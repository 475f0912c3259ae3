// What all screens may use: the how-to pages, the settings, the debug switches.
#include "game/menu/HowToPlay2.h"
#include "game/quest/data/QuestRelease.h"
#include "game/util/DebugFlag.h"
#include "tests/journeys/card/CardVisit.h"

namespace game {
namespace {

using SharedScreensTest = CardVisit;

// The pages count from one: next, previous and next lead 1 → 2 → 1 → 2, so the title reads "2/3"
// and one more touch reaches the last page.
TEST_F(SharedScreensTest, HowToPagesTurnAndTheLastOneCloses) {
  MayLack({"pattern -5"});
  const std::string window = "HowToPlay2/UICanvas/SafeArea/Window/";
  pilot::Journey journey("how-to", Start("done"));
  GoToMenu(journey);
  Open<HowToPlay2>(journey, [](HowToPlay2& pages) { pages.SetHelpData(10311, 20311); });
  EXPECT_FALSE(IsShown(window + "PrevButton"));
  for (const char* button : {"NextButton", "PrevButton", "NextButton"}) Touch(journey, window + button);
  EXPECT_EQ(TextOf(window + "Title/PageText"), "2/3");
  journey.Shot("second");
  Touch(journey, window + "NextButton");
  journey.Shot("last");
  journey.Tap(window + "NextButton");
  WaitForEnd(journey);
  Open<HowToPlay2>(journey, [](HowToPlay2& pages) { pages.SetPatternID(-5); });
  // Open has set m_HasEnded back to false, so true means the second screen ended by itself within
  // the second that Open waits.
  EXPECT_TRUE(m_HasEnded);
}

TEST_F(SharedScreensTest, DebugSwitchesOnlyWorkBehindTheirGate) {
  using enum DebugFlag::Type;
  pilot::Journey journey("debug-switches", Start("done"));
  GoToTitle(journey);
  const auto setGate = [](bool isOpen) { Util::UseReporter = isOpen; };
  // Switched on before the gate opens and read after, so a false value shows that the call was
  // dropped, not hidden.
  DebugFlag::On(FPS);
  setGate(true);
  EXPECT_FALSE(DebugFlag::Value(FPS));
  // HIDE_DEBUG goes on twice and must stay on, as On is no toggle. TitleReset then clears
  // RESULT_CHECK but spares HIDE_DEBUG.
  for (const auto flag : {RESULT_CHECK, HIDE_DEBUG, HIDE_DEBUG}) DebugFlag::On(flag);
  DebugFlag::TitleReset();
  EXPECT_FALSE(DebugFlag::Value(RESULT_CHECK));
  setGate(false);
  EXPECT_FALSE(DebugFlag::Value(HIDE_DEBUG));
  setGate(true);
  EXPECT_TRUE(DebugFlag::Value(HIDE_DEBUG));
  DebugFlag::Reverse(HIDE_DEBUG);
  EXPECT_FALSE(DebugFlag::Value(HIDE_DEBUG));
  // The first Reverse opens a quest dated far ahead, the second closes it again.
  for (const bool isReleased : {true, false}) {
    DebugFlag::Reverse(QUEST_IMPLEMENTAION);
    EXPECT_EQ(IsQuestReleased(Date("2099/01/01 00:00:00")), isReleased);
  }
  setGate(false);
}

}  // namespace
}  // namespace game
