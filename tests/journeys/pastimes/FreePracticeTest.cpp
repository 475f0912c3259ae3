// Free practice: from the list of menus to the result, and every way out in between.
#include "engine/host/Screen.h"
#include "game/assets/Sound.h"
#include "game/frame/Root.h"
#include "game/master/MasterData.h"
#include "game/player/HaveItem.h"
#include "game/player/Tutorial.h"
#include "game/practice/data/MFreePracticeMenu.h"
#include "sample/server/rules/Chance.h"
#include "tests/journeys/NewDay.h"
#include "tests/journeys/ScreenContents.h"
#include "tests/journeys/pastimes/PracticeVisit.h"

namespace game {
namespace {

// Plays free practice through its screens and compares them with the sample server's own record,
// which Kept reads. PracticeVisit brings the taps that lead from the list to a running practice;
// the helpers here mostly set up the player, so that a test can begin in the middle. KnowScales
// opens the second menu without playing the first, and FinishWhileAway plants a practice that is
// already over. In the record, menu is 0 while nothing is under way and keeps its number until the
// result is collected.
class FreePracticeJourney : public PracticeVisit {
 protected:
  static constexpr char SKIP[] = "FreePracticeProcess/Buttons/Skip", NEXT[] = "ButtonArea/NextButton";
  static constexpr char NOTE[] = "CardButton/Button/Practice";  // over the footer
  static constexpr int HALF_HOUR = 14001;

  static std::string Picker(int number, const std::string& part) {
    return Format("Node_FreePracticeItem_{0}/{1}", number, part);
  }
  // The record is copied inside WithPlayer, so what a test holds does not change while the server
  // goes on.
  sample::Practice Kept() {
    sample::Practice practice;
    WithPlayer([&](sample::Player& me) { practice = me.practice; });
    return practice;
  }
  // WHOLE_PIECE can be chosen once menu 1, the scales, is among the finished ones.
  void KnowScales() {
    WithPlayer([](sample::Player& me) { me.practice.finished.insert(1); });
  }
  // The practice runs from 100 to 40 before START, so it is over as soon as the game looks. The
  // whole record is replaced, so finished becomes empty again and menu 2 is closed until this
  // result counts.
  void FinishWhileAway() {
    WithPlayer([](sample::Player& me) {
      me.practice = {.menu = 1,
                     .start = pilot::Journey::START - 100,
                     .end = pilot::Journey::START - 40,
                     .members = {1, 2, 3, 4, 5},
                     .decks = {{1, {1001, 2001, 3001, 4001, 5001}}}};
    });
  }
  // slot counts from 1, so slot 1 is the first entry of the stored deck. Members are listed in
  // lines, and the row of the line has to be tapped before the member's node in it.
  static void Seat(pilot::Journey& journey, int slot, int member) {
    Tap(journey, Format("Page1/Chara{0}/Change", slot), 2.5);
    Tap(journey,
        RowWith("MemberTop/window_011/ScrollV/ScrollV/Scroll/Content", "海線") +
            Format("/Node/Line/Node_MemberTop0_{0}", member),
        2.5);
    Tap(journey, "ChangeCostumeWindow/window_001/Btn_OK", 2.5);
  }
};

TEST_F(FreePracticeJourney, IsStartedShortenedAndFinished) {
  // Each draw gives its first outcome, 0, whatever the number of choices. That makes the great
  // success certain, on which the bonus window and the sum of money below depend.
  const sample::FixedChance greatSuccess([](int) { return 0; });
  pilot::Journey journey("practice-finished", Start("rich"));
  KnowScales();
  // At rank 1 with 10 exp the practice earns enough for the next rank, so the rank window is sure
  // to come.
  WithPlayer([](sample::Player& me) { me.exp = 10, me.rank = 1; });
  GoToPractice(journey);
  Choose(journey, WHOLE_PIECE);
  journey.Shot("empty-deck");
  Tap(journey, START);
  EXPECT_TRUE(IsShown(DIALOG)) << "seats are empty";
  Confirm(journey);
  FillDeck(journey);
  journey.Shot("deck");
  const UserData& user = *UserData::Get();
  // Taken before the start, as user is a reference and shows the new values from then on.
  const int lp = user.stamina, money = user.money;
  journey.Tap(START);
  journey.WaitForPart(RUNNING);
  journey.Wait(600);
  ExpectWords("FreePracticeProcess");
  EXPECT_TRUE(std::ranges::any_of(scenes::All<SoundSource>(), &SoundSource::IsPlaying)) << "they play";
  EXPECT_TRUE(scenes::FindAnywhere("SeparateBg/Bg/Sky/1")->Get<Sprite>()->GetPicture());
  // The practice costs 10, and up to 4 may grow back in the ten minutes: from 100, at most 94 are
  // left.
  EXPECT_LE(user.stamina, lp - 10 + 4);

  Tap(journey, SKIP);
  // Confirming without a pick leaves the window open, as the taps on the pickers right after it
  // need.
  Confirm(journey);  // nothing is picked
  Tap(journey, Picker(1, "btn_ItemPlus"), 0.3);
  journey.Shot("picked");
  // Max stops at what the remaining time needs and not at what the player owns: two of them bring
  // it down to 0:00:00.
  Tap(journey, Picker(1, "btn_ItemMax"), 0.3);
  EXPECT_EQ(TextOf(Picker(1, "ItemNum/txt_ItemNum")), "2");
  EXPECT_EQ(TextOf("Board/Change/After"), "0:00:00");
  Tap(journey, Picker(2, "btn_ItemPlus"));
  Confirm(journey);  // the time is covered
  Tap(journey, SKIP);
  Confirm(journey);
  Confirm(journey);
  journey.WaitForPart(TO_RESULT);
  journey.Wait(1);
  journey.Shot("ended");
  EXPECT_EQ(user.GetHaveItem(HALF_HOUR)->num, 8);

  // The answer is lost after the server has worked on the request, so the game asks again. A
  // second payment would show in the sum of money below.
  m_World.Fail(sample::Fault::CUT, "prot=21324");  // asked twice, paid once
  Tap(journey, TO_RESULT, 1.5);
  journey.Shot("band");
  journey.WaitForPart("BonusUpDialog/window");
  journey.Wait(1);
  journey.Shot("bonus");
  Tap(journey, "BonusUpDialog/window/Btn_OK");
  journey.Shot("rewards");
  Tap(journey, "OpenStoryDialog/window_011/Btn_OK");
  ExpectWords("RankUP_Dialog");
  Tap(journey, "RankUP_Dialog/Btn_OK");
  journey.Shot("result");
  ExpectWords("FreePracticeResult");
  // The 1200 are 800 and half of it, and each of the five members adds 1000 for reaching the
  // second level, 6200 together.
  EXPECT_EQ(user.money, money + 1200 + 5 * 1000) << "half as much again, and five second levels";
  // The number is cut off from the first space on, so the space belongs to the expected text.
  EXPECT_EQ(TextOf("Lv/Chara5/LvNextText").substr(TextOf("Lv/Chara5/LvNextText").find(' ')), " 60");
  Tap(journey, NEXT, 3);
  EXPECT_TRUE(IsShown(MENUS));
  EXPECT_EQ(Sound::Get()->GetPlayBgm(), Sound::Address::MYPAGE);
  EXPECT_EQ(Kept().menu, 0);
  // No wait lies between the two clicks, so the second arrives while the first is still leading
  // back.
  for (int click = 0; click < 2; ++click) journey.TapAt({80, 702});
  journey.Wait(3);
  EXPECT_FALSE(IsShown("FreePractice"));
  EXPECT_TRUE(IsShown("CardDeckMenu")) << "a double click leads one step back, too";
}

TEST_F(FreePracticeJourney, IsCancelledAfterTheFirstLook) {
  pilot::Journey journey("practice-cancelled", Start("rich"));
  // Without this mark the explanation opens by itself on entering, as on a first visit.
  WithPlayer([](sample::Player& me) { me.guides.erase(Tutorial::FREE_PRACTICE); });
  GoToHub(journey);
  Tap(journey, ENTRY, 4);
  Tap(journey, "HowToPlay2/UICanvas/SafeArea/Window/SkipButton");
  EXPECT_GT(UserData::Get()->m_OneTimeFreePracticeStepStep, 0) << "told once";
  journey.Shot("menus");
  ExpectWords(MENUS);
  Choose(journey, WHOLE_PIECE);
  EXPECT_TRUE(IsShown(DIALOG)) << "the scales come first";
  Confirm(journey);
  Tap(journey, "window/Sort");
  Tap(journey, "Button2/tab_005", 0.3);
  journey.Shot("sort");
  Tap(journey, "window_029/Btn_OK");
  Tap(journey, "window/Reverse");
  // Loading again replaces what is in memory, so the order checked next must have been stored when
  // it was changed.
  FreePracticeSettings::Get()->Load();  // as the next start does
  EXPECT_FALSE(FreePracticeSettings::Get()->IsMenuAscending);
  EXPECT_EQ(scenes::FindAnywhere(MENUS)->Child(0)->Need<Label>("Name")->Text(), WHOLE_PIECE);

  StartPractice(journey, SCALES);
  EXPECT_FALSE(Sound::Get()->IsPlayingBgm()) << "the members play";
  Tap(journey, RUNNING);
  Confirm(journey);
  Confirm(journey);
  journey.WaitForPart(MENUS);
  EXPECT_EQ(Sound::Get()->GetPlayBgm(), Sound::Address::MYPAGE);
  EXPECT_EQ(Kept().menu, 0);
  EXPECT_TRUE(Kept().finished.empty());
  // The order is stored beyond this journey, so it is put back for the tests that follow.
  FreePracticeSettings::Get()->Reset();
}

TEST_F(FreePracticeJourney, EndsWhileTheGameIsClosed) {
  pilot::Journey journey("practice-away", Start("rich"));
  // Planted before the way home, so that the player's data already holds it when the home screen
  // comes up.
  FinishWhileAway();
  GoHome(journey);
  Tap(journey, "BottomMiddle/StoryButton", 3);
  Tap(journey, "Btn_Chara/door", 3);
  EXPECT_FALSE(IsShown(NOTE)) << "the list of members reaches down to the footer";
  Back(journey);
  Tap(journey, NOTE, 3);
  EXPECT_FALSE(IsShown(NOTE)) << "the button there says it";
  journey.Tap(ENTRY);
  journey.WaitForPart(TO_RESULT);
  // The same one speaks both times, and has no voice.
  MasterData::Get()->mSystemVoice = nullptr;
  // A deck of one leaves a single member to choose from, so the second result is sure to meet a
  // speaker who is already loaded.
  FreePracticeData::Get()->SetDeckByDeckID(1, {1001}, {1001});
  journey.Tap(TO_RESULT);  // while its panel comes in
  journey.WaitForPart("Wu/Balloon");
  Tap(journey, "FreePracticeResult/Front", 0.2);
  EXPECT_TRUE(IsShown("DropPage1/Item2")) << "a tap skips to the end";
  journey.Shot("skipped");

  // Planted while the first result is still up, so that going on leads to a second result instead
  // of the list.
  FinishWhileAway();
  Tap(journey, NEXT, 3);
  Tap(journey, TO_RESULT);
  journey.WaitForPart("Wu/Balloon");  // whoever speaks is there at once this time
  Tap(journey, "FreePracticeResult/Front", 0.2);
  Tap(journey, NEXT, 3);
  Choose(journey, WHOLE_PIECE);
  // FinishWhileAway had emptied the finished menus, so this one can be open only because the
  // results were counted.
  EXPECT_TRUE(IsShown(START)) << "the next menu has opened";
}

TEST_F(FreePracticeJourney, EndsBeforeThePlayersEyes) {
  pilot::Journey journey("practice-watched", Start("rich"));
  GoToPractice(journey);
  StartPractice(journey, SCALES);
  // The question about stopping stays open for 60 seconds, in which the scales run out behind it.
  Tap(journey, RUNNING, 60);
  Confirm(journey);
  Confirm(journey);  // too late to cancel
  journey.WaitForPart(TO_RESULT);
  // The practice was not cancelled: its number stays until the result is collected.
  EXPECT_EQ(Kept().menu, 1);
}

TEST_F(FreePracticeJourney, ItsTimeComesAndEndsBeforeThePlayersEyes) {
  constexpr char WEEKEND[] = "週末大合練";
  // Ten minutes before the weekend's menu opens, so the same journey sees the list without it and
  // then with it.
  constexpr std::int64_t FRIDAY = pilot::Journey::START + Date::DAY + 16 * Date::HOUR - TEN_MINUTES;
  pilot::Journey journey("practice-over", Start("rich"), FRIDAY);
  GoToPractice(journey);
  EXPECT_TRUE(RowWith(MENUS, WEEKEND).starts_with("no row"));
  clock::AdvanceVirtual(TEN_MINUTES);
  Choose(journey, SCALES);
  // The next Choose looks for the weekend's row, so the list has to be renewed by then.
  journey.Wait(2);
  Choose(journey, WEEKEND);
  FillDeck(journey);
  // The menu ends while its deck is on the screen, where the list can no longer hide it.
  clock::AdvanceVirtual(2 * Date::DAY);
  // A refused start has to lead back to the list with nothing begun on the server.
  const auto expectRefusal = [&](const char* picture) {
    Tap(journey, START);
    journey.Shot(picture);
    Confirm(journey);
    journey.WaitForPart("FreePracticeSelect/window");
    journey.Wait(2);
    EXPECT_EQ(Kept().menu, 0);
  };
  expectRefusal("over");
  EXPECT_TRUE(RowWith(MENUS, WEEKEND).starts_with("no row"));

  // Now nothing is left to choose.
  Choose(journey, SCALES);
  m_World.WithWorld([](sample::World& world) {
    // The end dates are changed in the server's tables after the scales have been chosen, so the
    // start is refused at a point the game has already let pass.
    for (const auto& menu : world.AllTables().practice_menus->Rows())
      const_cast<MFreePracticeMenu::One&>(*menu).EndDate = Date(std::int64_t{0});
  });
  expectRefusal("refused");
  journey.Shot("nothing");
  Tap(journey, "window/Sort");
  EXPECT_TRUE(IsShown("FreePracticeSortFilterDialog"));
}

TEST_F(FreePracticeJourney, MembersChangePlacesAndTheDeckIsKept) {
  pilot::Journey journey("practice-deck", Start("rich"));
  GoToPractice(journey);
  Choose(journey, SCALES);
  Tap(journey, "Window/ArrowL");
  journey.Drag("Page1/Chara2/Change", {-100, 0});  // a swipe may begin on somebody
  journey.Wait(1);
  // One deck back by the arrow and two on by swipes make one further in all, the deck 2 that the
  // record must name.
  journey.Drag("Window/ArrowR", {-100, 0});
  journey.Wait(1);
  Seat(journey, 1, 1);
  Seat(journey, 2, 2);
  // Member 2 already sits in slot 2, so the two change places: 1001, 2001 becomes 2001, 1001, and
  // nobody is seated twice.
  Seat(journey, 1, 2);
  journey.Shot("swapped");
  Back(journey);
  EXPECT_TRUE(IsShown(MENUS));
  const sample::Practice kept = Kept();
  EXPECT_EQ(kept.active_deck, 2);
  ASSERT_EQ(kept.decks.size(), 1u);
  EXPECT_EQ(kept.decks.at(2), (std::vector{2001, 1001, 0, 0, 0}));

  // Also when the player jumps away from the list of members.
  Choose(journey, SCALES);
  Tap(journey, "Decks/Deck7");
  Tap(journey, "Page1/Chara3/Change", 2.5);
  journey.Tap("BottomMiddle/MenuButton");
  journey.WaitFor("the cover", [] { return Root::Get()->IsFade(); });
  EXPECT_TRUE(IsShown("MemberList")) << "the empty stage would flash up";
  journey.Wait(4);
  EXPECT_FALSE(IsShown("FreePractice"));
  // Leaving by the menu skips the Back that stored the deck before, and must store it all the
  // same.
  EXPECT_EQ(Kept().active_deck, 7);
}

TEST_F(FreePracticeJourney, TheClosetAndTheLpWindowComeBackToTheDeck) {
  pilot::Journey journey("practice-closet", Start("rich"));
  KnowScales();
  GoToPractice(journey);
  Choose(journey, WHOLE_PIECE);
  FillDeck(journey);
  // Slot 0 is not one of the five seats: its button opens the closet and not the list of members.
  Tap(journey, "Page1/Chara0/Change", 2.5);
  journey.Shot("closet");
  Back(journey);
  EXPECT_FALSE(IsShown("ClosetWindow"));
  // The deck hides the footer, and a window that closes over it must not bring the footer back.
  EXPECT_FALSE(IsShown("BottomMiddle/MenuButton"));
  // Menu 2 is the one just chosen. Its cost rises in the game's own tables beyond what the player
  // has, so Start opens the recovery window.
  const_cast<MFreePracticeMenu::One&>(*MasterData::Get()->mFreePracticeMenu->Get(2)).Stamina = 9999;
  journey.Wait(0.5);
  Tap(journey, START);
  journey.Shot("lp");
  EXPECT_TRUE(IsShown("LPRecoveryWindow"));
  Back(journey);
  journey.Shot("deck");
  EXPECT_FALSE(IsShown("BottomMiddle/MenuButton"));
  Tap(journey, "Window/Exits/Cancel");
  EXPECT_TRUE(IsShown(MENUS));
}

TEST_F(FreePracticeJourney, ManyFindsAreShownPageByPage) {
  // Each draw gives its last outcome, for instance 99 out of 100, so that no luck adds to the
  // finds.
  const sample::FixedChance usual([](int choices) { return choices - 1; });
  pilot::Journey journey("practice-pages", Start("rich"));
  m_World.WithWorld([](sample::World& world) {
    const_cast<MFreePracticeMenu::One&>(*world.AllTables().practice_menus->Get(1)).DropNum = 8;
  });
  FinishWhileAway();
  GoToPractice(journey);
  screen::SetSize(1334, 1000);  // where the member is larger
  // The 20 seconds let the finds run through by themselves up to the last page.
  Tap(journey, TO_RESULT, 20);
  const Vec3 scale = scenes::FindAnywhere("Breath/NewStoryChara")->LocalScale();
  EXPECT_GT(scale.y, 1.1f);
  EXPECT_EQ(scale.y, scale.x) << "breathing squashes nobody";
  journey.Shot("last");
  EXPECT_TRUE(IsShown("DropPage1/Item2"));
  // Eight finds fill a page of six and leave two, so the last page ends at Item2 and the first at
  // Item6.
  EXPECT_FALSE(IsShown("DropPage1/Item3"));
  EXPECT_FALSE(IsShown("Item/Window/ArrowR"));
  Tap(journey, "Item/Window/ArrowL");
  journey.Shot("first");
  EXPECT_TRUE(IsShown("DropPage1/Item6"));
  journey.Drag("Item/Window/ArrowR", {-200, 0});
  journey.Wait(1);
  EXPECT_FALSE(IsShown("DropPage1/Item3"));
  Back(journey);
  EXPECT_TRUE(IsShown(MENUS));
  // The size belongs to the whole process, so later tests would inherit the changed one.
  screen::SetSize(screen::DESIGN_WIDTH, screen::DESIGN_HEIGHT);
}

}  // namespace
}  // namespace game
