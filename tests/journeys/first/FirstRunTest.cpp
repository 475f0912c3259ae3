// A new player's first minutes: logos, terms, names, the first stories and the download, up to the home
// screen; and the small windows about age and law.
#include <gmock/gmock.h>

#include "engine/host/Screen.h"
#include "engine/ui/InputField.h"
#include "game/frame/SceneBase.h"
#include "game/master/MasterData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/title/AgeCheckDialog.h"
#include "game/title/SelectLaw.h"
#include "tests/journeys/Controls.h"
#include "tests/journeys/StoryReading.h"

namespace game {
namespace {

constexpr char TERMS[] = "ConventionCheck_Dialog";
constexpr char TERMS_OK[] = "ConventionCheck_Dialog/Btn_OK";
constexpr char NAMES[] = "NameChange/window_011";
constexpr char NAMES_OK[] = "NameChange/window_011/btn_OK";

// The steps from the title to the names, shared by the tests below. What was accepted is read from
// the server's player, because the screen alone cannot show that a name was saved.
class FirstRunTest : public StoryReading {
 protected:
  // Expects the title to be in front. The half second after the part appears lets the window
  // finish opening before it is tapped.
  static void Open(pilot::Journey& journey, const char* part) {
    journey.Tap(TITLE);
    journey.WaitForPart(part);
    journey.Wait(0.5);
  }
  // Touches the box near its left end and not in the middle. A second call takes the tick away
  // again.
  static void Tick(pilot::Journey& journey) { journey.Tap("Btn_Skip/check_002_on", {0.1f, 0.5f}); }
  static void Agree(pilot::Journey& journey) {
    Open(journey, TERMS);
    Tick(journey);
    journey.Tap(TERMS_OK);
    journey.WaitForPart(NAMES);
    journey.Wait(0.5);
  }
  // Leaves the cursor in the field, as players do who go on to the next one or to the button.
  static void Write(pilot::Journey& journey, const std::string& field, const std::string& text) {
    journey.Tap("Name/" + field + "/label_033_normal");
    // Ten strokes clear the longest name that a field keeps, and more strokes than letters do no
    // harm. The old text has to go first, as typing adds to it.
    for (int i = 0; i < 10; ++i) typing::FeedKey(typing::Key::BACKSPACE);
    if (!text.empty()) journey.Type(text);
  }
  // True once the server has moved her past the entry of names, so a refused name leaves it false.
  bool IsNamed() { return ThePlayer().guides[Tutorial::CHANNEL_MAIN] > Tutorial::Step::NAME_ENTRY; }
  sample::Player ThePlayer() {
    // Returns a copy of the first player in the world, which stays as it was while the game goes
    // on. A player must exist already.
    return m_World.WithWorld([](sample::World& world) { return *world.AllPlayers().All().begin()->second; });
  }
};

TEST_F(FirstRunTest, LeadsFromTheLogosToTheHomeScreen) {
  pilot::Journey journey("first-run", Start());
  for (const char* page : {"LogoCautionBack", "LogoTtBack", "LogoBrenmarkBack"}) {
    journey.WaitForPart(page, 30);
    journey.Wait(1.2);
    journey.Shot(page);
  }
  journey.WaitForPart("Safe/Start", 60);
  journey.Wait(1);
  journey.Shot("title");
  Agree(journey);
  journey.Shot("names");
  // Nothing is typed, so the names and the birthday that the window offers are taken as they are.
  // The birthday is month times 100 plus day: 101 is the first of January.
  journey.Tap(NAMES_OK);
  for (const char* story : {"main-0", "main-1000", "main-2000"}) ReadOn(journey, story, 1, 30);
  AgreeUntil(journey, "Main/CommonCanvas/Rect/Common/Footer");
  journey.Shot("home");
  ExpectKnownLabels();
  EXPECT_EQ(ThePlayer().name, "乘客");
  EXPECT_EQ(ThePlayer().birthday, 101);
}

// On a tablet, where a page of the publisher must lie in its window too.
TEST_F(FirstRunTest, NobodyEntersWithoutTheTerms) {
  screen::SetSize(1334, 1000);
  pilot::Journey journey("terms", Start("step-0"));
  GoToTitle(journey);
  // Each way of leaving must end at the title without the window of names. A new attempt opens the
  // terms from the start.
  const auto refuse = [&](const std::function<void()>& leave) {
    Open(journey, TERMS);
    leave();
    journey.WaitForPart("Safe/Start");
    journey.Wait(0.3);
    EXPECT_FALSE(IsShown(NAMES));
  };
  refuse([&] { journey.Tap(TERMS_OK); });
  // Two ticks cancel each other, so this must be refused like no tick at all.
  refuse([&] {
    Tick(journey);
    Tick(journey);
    journey.Tap(TERMS_OK);
  });
  // A tick alone is no consent: going back after it counts as refusal.
  refuse([&] {
    Tick(journey);
    journey.Back();
  });

  Open(journey, TERMS);
  journey.Shot("terms");
  Tick(journey);
  journey.Tap("ConventionCheck_Dialog/Btn_Rule");
  journey.WaitForPart("WebView/Canvas/Panel/Area/Rows/Heading");
  journey.Wait(0.5);
  journey.Shot("page");
  journey.Tap("SimpleWebDialog/UICanvas/dialog_base/basewin/Btn_OK");
  journey.Wait(1);
  journey.Shot("agreed");  // the tick is still there
  journey.Tap(TERMS_OK);
  journey.WaitForPart(NAMES);
  journey.Wait(0.5);
  // Going back from the names leads to the title, and the server still has no name from her.
  journey.Back();
  journey.WaitForPart("Safe/Start", 60);
  EXPECT_FALSE(IsNamed());
}

TEST_F(FirstRunTest, NamesAreChecked) {
  pilot::Journey journey("names", Start("step-0"));
  GoToTitle(journey);
  Agree(journey);
  const struct {
    const char *field, *text, *shot;
  } refused[] = {{"username", "", "empty"},
                 {"username", "😀 　", "blanks"},
                 {"username", "下\"一站", "quotation-mark"},
                 {"charalastname", "a\\b", "backslash"},
                 {"charafirstname", "</b", "tag"},
                 {"username", "客服小姐", "forbidden-word"}};
  for (const auto& [field, text, shot] : refused) {
    Write(journey, field, text);
    journey.Tap(NAMES_OK);
    journey.WaitForPart(DIALOG);
    journey.Wait(0.5);
    journey.Shot(shot);
    journey.Tap(DIALOG_OK);
    journey.Wait(0.5);
    EXPECT_FALSE(IsNamed()) << shot;
    // Puts a good name in place of the bad one, since all the fields are sent together and the
    // next case must fail by its own text. The family name checked at the end is also left over
    // from here.
    Write(journey, field, "林");
  }

  Write(journey, "username", "末班車上的那一位乘客小姐");  // two more than a name can hold
  // One letter more than a given name can hold, so three of the four are kept.
  Write(journey, "charafirstname", "千千千千");
  const std::optional<Vec2> days = ReachablePlace(*journey.WaitForPart("DrumRoll/NumberScroll_2/Parent"));
  // Turns the drum of days to its end, the 31st of January. Scrolling needs a point on the screen
  // and not a path, and value() throws if the drum cannot be reached.
  pointer::FeedScroll(days.value(), {0, -40});
  journey.Wait(2);
  journey.Shot("last-of-january");
  // Turning the month to February must pull the day back from 31 to 29, which gives 2 * 100 + 29 =
  // 229.
  journey.Drag("DrumRoll/NumberScroll", {0, 60});
  journey.Wait(1);
  journey.Shot("last-of-february");
  journey.Tap(NAMES_OK);
  // The server's player is read after the story scene has begun, when the names have been
  // accepted.
  journey.WaitFor("the first story", [] { return scenes::Current() == "Main"; }, 60);
  const sample::Player player = ThePlayer();
  EXPECT_EQ(player.name, "末班車上的那一位乘客");
  EXPECT_EQ(player.family_name, "林");
  EXPECT_EQ(player.given_name, "千千千");
  EXPECT_EQ(player.birthday, 229);
  EXPECT_EQ(UserData::Get()->user_name, player.name);
}

// --- Windows that shops and menus open ---

class SmallWindowTest : public FirstRunTest {
 protected:
  void Visit(pilot::Journey& journey) {
    GoToTitle(journey);
    // The title scene serves as the ground on which Run starts a window's routine, so Visit has to
    // come before Run.
    m_Ground = SceneBase::m_CurrentScene;
    m_Ground->StopRoutines();  // it waits for the back key too
  }
  Routine Run(SubScene& window) { return m_Ground->StartRoutine(window.Drive()); }
  // The window is removed after its routine has ended, because the routine still works on it until
  // then.
  static void WaitForEnd(pilot::Journey& journey, const Routine& routine, SubScene* window) {
    journey.WaitFor("the window's end", [&] { return !routine.IsRunning(); });
    SubScene::RemoveSubScene(window);
  }
  Ref<SceneBase> m_Ground;
};

TEST_F(SmallWindowTest, TheMonthOfBirthIsAskedTwice) {
  pilot::Journey journey("age", Start("done"));
  Visit(journey);
  const auto tap = [&](const char* button) {
    journey.Tap(button);
    journey.Wait(0.6);
  };
  const Ref<AgeCheckDialog> dialog = SubScene::Create<AgeCheckDialog>();
  const Routine routine = Run(*dialog);
  journey.Wait(0.6);
  journey.Shot("drums");
  journey.Drag("AgeCheck_1/window_011/DrumRoll/NumberScroll", {0, 104});
  tap("AgeCheck_1/window_011/buttonSet1/Btn_OK");  // while the drum still turns
  journey.Shot("sure");
  // Going back from the question returns to the drums with the month kept, so that the year can
  // still be changed.
  journey.Back();
  journey.Wait(0.6);
  journey.Drag("AgeCheck_1/window_011/DrumRoll/YearScroll", {0, -52});
  journey.Wait(1);
  tap("AgeCheck_1/window_011/buttonSet1/Btn_OK");
  // The result stays 0 until the second window is confirmed, however the drums stand.
  EXPECT_EQ(dialog->ResultYear, 0);
  tap("InputConfirm/window_011/Btn_OK");
  journey.Shot("kept");
  journey.Back();
  journey.WaitFor("the end", [&] { return !routine.IsRunning(); });
  // From 2005 a drag of 52 moves the year by one row, to 2004. The month was dragged twice as far,
  // while its drum was still turning, and still has to settle on a whole month.
  EXPECT_EQ(dialog->ResultYear, 2004);  // the drum begins twenty-one years before 2026
  EXPECT_EQ(dialog->ResultMon, 3);

  // The same dialog is run a second time, and cancelling must end its routine as well.
  const Routine again = Run(*dialog);
  journey.Wait(0.6);
  tap("AgeCheck_1/window_011/buttonSet1/Btn_Cancel");
  WaitForEnd(journey, again, dialog);
}

TEST_F(SmallWindowTest, EveryPageOfLawOpens) {
  pilot::Journey journey("law", Start("done"));
  Visit(journey);
  const auto close = [&] {
    journey.Tap("SelectLaw/UICanvas/dialog_base/basewin/Btn_OK");
    journey.Wait(0.6);
  };
  const auto read = [&](const char* shot) {
    journey.WaitForPart("WebView/Canvas/Panel/Area/Rows/Heading");
    journey.Wait(0.3);
    journey.Shot(shot);
  };
  Ref<SelectLaw> window = SubScene::Create<SelectLaw>();
  Routine routine = Run(*window);
  journey.Wait(0.6);
  journey.Shot("chooser");
  journey.Tap("select_law/window_001/Btn_Tokutei");
  read("transactions");
  close();
  journey.Tap("select_law/window_001/Btn_Shikin");
  read("settlement");
  journey.Back();  // closes the page, then the window
  journey.Wait(0.6);
  EXPECT_TRUE(IsShown("select_law/window_001"));
  journey.Back();
  WaitForEnd(journey, routine, window);

  window = SubScene::Create<SelectLaw>();
  // Must be set before Run: the window then opens the page at once, without the chooser.
  window->isPrivacyPolicy = true;
  routine = Run(*window);
  read("privacy");
  // With no chooser beneath it, closing the page ends the window too, so no further step back is
  // needed.
  close();
  WaitForEnd(journey, routine, window);

  // A page that cannot be had leads to the title.
  m_World.Fail(sample::Fault::DROP, "web/privacy", 5);
  window = SubScene::Create<SelectLaw>();
  window->isPrivacyPolicy = true;
  routine = Run(*window);
  // The message leads to the title, which takes the window with it, so the test does not wait for
  // the routine's end here.
  journey.WaitForPart(DIALOG);
  journey.Wait(0.5);
  journey.Shot("lost");
  journey.Tap(DIALOG_OK);
  journey.WaitForPart("LogoCanvas/Button", 30);
}

}  // namespace
}  // namespace game
