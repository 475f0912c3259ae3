/*
 * Opens the window for titles over the home screen, picks titles into slots and checks what is
 * worn after the choice is sent. Choices stay in the window until DECIDE is tapped; only then do
 * UserData and the sample player have to agree. A refused choice must leave UserData as it was.
 */
#include "game/frame/SceneBase.h"
#include "game/mission/AchievementWindow.h"
#include "game/player/Tutorial.h"
#include "tests/journeys/GameVisit.h"

namespace game {
namespace {

class TitlesTest : public GameVisit {
 protected:
  static constexpr char WINDOW[] = "AchievementTop/window_001", DECIDE[] = "AchievementTop/window_001/Btn_OK";

  // Over the home screen, as the profile would.
  struct Host : SubScene {
    // Naming the member through Host, a class derived from SubScene, meets the rule for protected
    // access. The pointer still belongs to the base, so it can be used on the home screen, which
    // is no Host.
    static Step Show(Ref<SubScene> home) { return (home.Get()->*&Host::DriveSubScene<AchievementWindow>)(); }
  };
  static void Open(pilot::Journey& journey) {
    const Ref<SubScene> home = Home();
    SceneBase::m_CurrentScene->StopRoutines();  // or the home screen would answer the back key too
    home->StartRoutine(Host::Show(home));
    journey.WaitForPart(WINDOW);
    journey.Wait(1);
  }
  static void Tap(pilot::Journey& journey, const std::string& part) {
    journey.Tap(part);
    journey.Wait(0.7);
  }
  static void TapCell(pilot::Journey& journey, int column) {
    Tap(journey, Format("Content/TitleRow/Node_Achievement_{0}/Icon", column));
  }
  static void WaitForTheEnd(pilot::Journey& journey) {
    journey.WaitFor("the window to close", [] { return !scenes::FindAnywhere(WINDOW); });
  }
};

TEST_F(TitlesTest, AreWornSwappedAndTakenOff) {
  pilot::Journey journey("titles", Start("done"));
  WithPlayer([](sample::Player& me) {
    me.titles.Add(1002);
    // Without this guide entry the notice about the move appears; the last check opens the window
    // again to see that it stays away.
    me.guides.erase(Tutorial::MOVED_ACHIEVEMENT);
  });
  GoHome(journey);
  Open(journey);
  journey.Shot("moved");
  Tap(journey, DIALOG_OK);
  journey.Wait(1);
  journey.Shot("main");
  // This first DECIDE brings a dialog and leaves the window open, as the taps after it go on
  // inside.
  Tap(journey, DECIDE);
  Tap(journey, DIALOG_OK);
  Tap(journey, "tab_1/Event_btn");
  Tap(journey, DIALOG_OK);

  TapCell(journey, 1);
  journey.Shot("not-earned");
  Tap(journey, "AchievementDialog_bar_1/window_001/Btn_OK");
  TapCell(journey, 2);
  // Back may close only the title's dialog, for the same cell is tapped again right after.
  journey.Back();
  journey.Wait(0.7);
  TapCell(journey, 2);
  Tap(journey, "AchievementDialog_nobar_3/window_001/Btn_OK");
  Tap(journey, "NowSetting/Icon_2");
  TapCell(journey, 3);
  journey.Shot("earned");
  Tap(journey, "AchievementDialog_bar_3/window_001/Btn_OK");
  journey.Shot("two-worn");
  TapCell(journey, 3);  // behind the cell that takes a title off
  Tap(journey, "AchievementDialog_nobar_3/window_001/Btn_OK");
  // The first cell now empties the chosen slot, and the titles have moved one column on.
  TapCell(journey, 1);
  Tap(journey, DIALOG_OK);
  Tap(journey, "tab_1/Chara_btn");
  journey.Shot("members");
  EXPECT_GT(UserData::Get()->newAchievementCount, 0);
  journey.Tap(DECIDE);
  WaitForTheEnd(journey);

  // Four slots, of which only the first is still filled; 0 marks an empty one.
  EXPECT_EQ(UserData::Get()->AchievementIDs, (std::vector{1011, 0, 0, 0}));
  EXPECT_EQ(UserData::Get()->newAchievementCount, 0);
  WithPlayer([](sample::Player& me) {
    EXPECT_EQ(me.worn_titles, UserData::Get()->AchievementIDs);
    EXPECT_TRUE(me.titles.fresh.empty());
  });
  Open(journey);
  EXPECT_FALSE(IsShown(DIALOG)) << "the notice comes once";
}

TEST_F(TitlesTest, OlderDataKnowOneSlotAndARefusalChangesNothing) {
  pilot::Journey journey("titles-old", Start("done"));
  m_World.WithWorld([](sample::World& world) { world.switches.data_version = 11599; });
  GoHome(journey);
  Open(journey);
  TapCell(journey, 3);
  Tap(journey, "AchievementDialog_bar_3/window_001/Btn_OK");
  journey.Shot("one-slot");
  // The title is chosen while owned and lost before it is sent, so the server has to refuse it.
  WithPlayer([](sample::Player& me) { me.titles.owned.clear(); });
  journey.Tap(DECIDE);
  journey.WaitForPart(DIALOG);
  // The braces make a list of one element, 0: a single slot, still empty.
  EXPECT_EQ(UserData::Get()->AchievementIDs, std::vector{0});
}

}  // namespace
}  // namespace game
