/*
 * Drives the testers' tools that raise trust, grant costumes, set practice levels and preview
 * results, then checks the outcome in up to three places: the client's player data, the sample
 * server's player and the ordinary screens. A test opens a tool by its menu label, works its
 * buttons by path and answers its dialogs one by one. Where the ordinary screens are checked, that
 * comes last, because the way to them leaves the debug menu. Expected numbers are often read off
 * the tool before it sends them, so the order of reading and tapping matters.
 */
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/data/MChara.h"
#include "game/player/FreePracticeData.h"
#include "tests/journeys/debug/TesterVisit.h"

namespace game {
namespace {

// Helpers shared by the tests below. They are static and keep nothing themselves: what they read
// comes from the scene or from the game's own player and master data.
class GrowthTools : public TesterVisit {
 protected:
  // Waits for the button, lets the dialog settle for the picture, and taps. The pause afterwards
  // gives the dialog time to go, so that a second call right behind it does not take the old
  // button for the next dialog's.
  static void Confirm(pilot::Journey& journey, const std::string& shot, const char* ok = DIALOG_OK) {
    journey.WaitForPart(ok);
    journey.Wait(0.6);
    journey.Shot(shot);
    journey.Tap(ok);
    journey.Wait(0.6);
  }
  // The part named should belong to the opened tool, as its arrival is the sign that the tool is
  // up.
  static void Open(pilot::Journey& journey, const std::string& label, const std::string& part) {
    OpenCommand(journey, label);
    journey.WaitForPart(part);
    journey.Wait(1);
  }
  // The client's view of the level. What the server holds is checked apart from it, through the
  // sample player.
  static int PracticeLevel(int chara) { return FreePracticeData::Get()->m_CharaStatus.Get(chara).Level; }

  // Out of the menu and through the members' hub, as a player goes.
  static void Visit(pilot::Journey& journey, std::initializer_list<const char*> way) {
    LeaveMenu(journey);
    journey.Tap("BottomMiddle/CardButton");
    for (const char* part : way) {
      // Each tap may bring up another screen, so the wait stands before the next part is touched,
      // and once more after the last.
      journey.Wait(3);
      journey.Tap(part);
    }
    journey.Wait(3);
  }
  // What the list of members says under somebody's name.
  static std::string MemberStatus(int chara, const std::string& part) {
    // Finds the character by the name on display, then looks for the status beside it, under the
    // name's own parent. The two words returned on failure cannot equal a number, so a failed
    // comparison tells whether the row or its value was absent.
    for (const Ref<Label>& label : scenes::FindAnywhere("MemberTop")->GetAllBelow<Label>(false)) {
      if (label->Text() != MasterData::Get()->mChara->Get(chara)->name) continue;
      const Ref<Label> status = label->GetNode()->Parent()->Need<Label>("Status/" + part);
      return status->GetNode()->ActiveInTree() ? status->Text() : "hidden";
    }
    return "not listed";
  }
};

// Grants a card and raises its trust, then resets that card alone, and at the end compares the
// totals of two characters in the members' list.
TEST_F(GrowthTools, TrustIsRaisedAndReset) {
  constexpr int LACKING = 11000;
  pilot::Journey journey("debug-trust", StartAsTester("done"));
  WithPlayer([](sample::Player& me) {
    // The cards go before the menu is entered, so the client meets a player without them. They are
    // matched by the card's id, not by the key of the map.
    std::erase_if(me.cards,
                  [](const auto& one) { return one.second.id == LACKING || one.second.id == 21000; });
  });
  GoToMenu(journey);
  const UserData& user = *UserData::Get();
  const std::string raise = "DebugTrust/UICanvas/SafeArea/", list = raise + "Window";

  Open(journey, "親密度上昇", list);
  journey.Shot("lacking");
  journey.Tap(ScrollToRow(journey, list, std::to_string(LACKING)) + "/Get");
  Confirm(journey, "granted");
  ASSERT_TRUE(user.getCardCheck(LACKING));
  const int firstMax = user.GetCardStatusMaxTrustLv(LACKING);
  journey.Tap(raise + "TopLeft/StatusMaxButton");
  Confirm(journey, "grown");
  const int max = user.GetCardStatusMaxTrustLv(LACKING);
  // Growing the card must also lift the limit of its trust, so the limit is read again instead of
  // reusing the first one.
  EXPECT_GT(max, firstMax);

  const std::string row = ScrollToRow(journey, list, std::to_string(LACKING));
  // The new card stands at 0, and one step down goes round to the limit, which the next check
  // expects.
  journey.Tap(row + "/Minus");
  journey.Run(2);
  EXPECT_EQ(TextOf(row + "/Trust/Num"), std::to_string(max));
  journey.Hold(row + "/Plus", 0.7);  // round to 0 at once, then ten a second after the first half
  journey.Run(2);
  // Read from the screen, because the hold does not end on an exact count. Of its 0.7 seconds 0.2
  // remain after the first half, which at ten a second makes about two steps from 0.
  const int level = std::stoi(TextOf(row + "/Trust/Num"));
  EXPECT_GE(level, 2);
  journey.Shot("edited");
  // Taken while the first character is still on show, with the edited level already in the sum.
  // The check in the members' list subtracts that level again.
  const int trustInFirst = std::stoi(TextOf(raise + "BottomCenter/Chara/Trust/Num"));
  journey.Tap(raise + "BottomCenter/Chara/Plus");
  journey.Tap(raise + "TopLeft/GetButton");
  Confirm(journey, "all-asked");
  Confirm(journey, "all-granted");
  journey.Tap(raise + "BottomLeft/CharaMaxButton");
  journey.Run(2);
  const std::string trustInSecond = TextOf(raise + "BottomCenter/Chara/Trust/MaxNum");
  journey.Tap(raise + "BottomRight/OKButton");
  // Raised trust may open screens of its own. Back is pressed once a second until the menu is
  // idle, thirty times at most.
  for (int tries = 0; tries < 30 && !IsMenuIdle(); ++tries) {  // past what the trust has opened
    journey.Wait(1);
    if (tries == 0) journey.Shot("opened");
    if (!IsMenuIdle()) journey.Back();
  }
  EXPECT_EQ(user.GetCardStatusTrustLv(LACKING), level);

  const std::string reset = "DebugTrustReset/UICanvas/SafeArea/";
  Open(journey, "親密度リセット", reset + "Window");
  // Marks everything and then leaves by Back, which must drop the marks. Were they kept, the
  // second character's total at the end would not match.
  journey.Tap(reset + "BottomLeft/AllResetButton");
  journey.Back();
  Open(journey, "親密度リセット", reset + "Window");
  journey.Tap(ScrollToRow(journey, reset + "Window", std::to_string(LACKING)) + "/Reset");
  journey.Run(2);
  journey.Shot("marked");
  journey.Tap(reset + "BottomRight/OKButton");
  WaitForMenu(journey);
  EXPECT_EQ(user.GetCardStatusTrustLv(LACKING), 0);

  Visit(journey, {"ButtonObj/LeftDown/Button8"});
  journey.Shot("members");
  // The reset took away this one card's share: a total of 40 with a level of 3 would have to read
  // 37.
  EXPECT_EQ(MemberStatus(1, "Trust/txt_CurrentValue"), std::to_string(trustInFirst - level));
  EXPECT_EQ(MemberStatus(2, "Trust/txt_CurrentValue"), trustInSecond);
}

// Choices made for two characters are gathered in the list and granted together, after the dialog
// that follows the last Back.
TEST_F(GrowthTools, CostumesOfSeveralCharactersAreGrantedOnTheWayOut) {
  pilot::Journey journey("debug-costumes", StartAsTester("done"));
  GoToMenu(journey);
  const std::string list = "DebugGetAvatar/UICanvas/RectMask/Window",
                    back = "DebugGetAvatar/UICanvas/RectMask/BackButton";
  const auto tap = [&](const std::string& text) {
    journey.Tap(ScrollToRow(journey, list, text));
    journey.Wait(0.5);
  };
  Open(journey, "主人公衣装", list);
  journey.Shot("characters");
  tap("主人公");
  // The first costume is tapped twice, so its choice is taken back, and one of the ids checked
  // below must stay missing.
  for (const char* costume : {"花鐘披肩", "海灘披肩", "花鐘披肩"}) tap(costume);
  const std::string lent = ScrollToRow(journey, list, "借來的茶園外套");
  // This costume is already held on a condition. The tap changes its text from held conditionally
  // to planned as a proper grant.
  EXPECT_EQ(TextOf(lent + "/Num"), "条件付き\n入手中");
  journey.Tap(lent);
  journey.Wait(0.5);
  EXPECT_EQ(TextOf(lent + "/Num"), "正式入手\n予定");
  journey.Shot("heroine");
  journey.Tap(back);
  tap("雷晴");
  tap("晴天禮服");
  journey.Shot("cast");
  // The first Back returns from the costumes to the characters, and the second leaves the tool and
  // brings up the question.
  journey.Tap(back);
  journey.Tap(back);
  Confirm(journey, "asked");
  Confirm(journey, "granted");
  WaitForMenu(journey);
  // The first entry is spelled as a pair to fix the type, and the braces after it follow. Client
  // and server have to agree on each id.
  for (const auto& [id, isGranted] : {std::pair(5, false), {6, true}, {8, true}, {9002, true}}) {
    EXPECT_EQ(UserData::Get()->IsHaveAvatar(id), isGranted) << id;
    WithPlayer([&](sample::Player& me) { EXPECT_EQ(me.avatars.owned.contains(id), isGranted) << id; });
  }
  EXPECT_FALSE(UserData::Get()->IsTempGettingAvatar(8));

  Visit(journey, {"ButtonObj/LeftTop/Button5", "CharaChange_Poster/btn_Display",
                  "CharaChange_Poster/btn_Change_Heroine"});
  journey.Shot("closet");
  // Three costumes owned, out of a total that must be larger than three.
  EXPECT_THAT(TextOf("ClosetWindow/window_001/CostumeNum/txt_Num"),
              testing::AllOf(testing::StartsWith("3/"), testing::Ne("3/3")));
}

// Loses the connection while a tool opens, and follows the multi-touch setting from the tool back
// to the start screen, where it must be off again.
TEST_F(GrowthTools, ASecondFingerIsTheirsAlone) {
  pilot::Journey journey("debug-lost-costumes", StartAsTester("done"));
  GoToMenu(journey);
  // Set after the menu is reached, so that opening the tool is what fails.
  m_World.Fail(sample::Fault::DROP, "", 1000);
  OpenCommand(journey, "主人公衣装");
  journey.WaitForPart(DIALOG_OK);
  journey.Shot("lost");
  EXPECT_TRUE(pointer::MultiTouch());
  // Mended before the dialog is answered, since the way back to the start needs the server again.
  m_World.Mend();
  journey.Wait(0.6);
  journey.Tap(DIALOG_OK);
  journey.WaitForPart("Safe/Start", 60);
  EXPECT_FALSE(pointer::MultiTouch());
}

TEST_F(GrowthTools, PracticeLevelsAreSetAndResetAndRunsCounted) {
  pilot::Journey journey("debug-practice", StartAsTester("rich"));
  GoToMenu(journey);
  const std::string select = "Safe/select/", edit = "Safe/edit/";
  // Character 9 must come through the group edit unchanged, so the level is noted first.
  const int lastBefore = PracticeLevel(9);
  Open(journey, "自主練Lv変更", select + "ScrollV");
  // Tapped with nobody chosen, which has to end in a dialog and not in the edit page.
  journey.Tap(select + "Btn_Edit");
  Confirm(journey, "nobody");
  journey.Tap(select + "Btn_All");
  journey.Tap(ScrollToRow(journey, select + "ScrollV", "雷晴"));
  Confirm(journey, "other-group");
  journey.Tap(select + "Btn_Info");
  Confirm(journey, "rules");
  journey.Tap(select + "Btn_Edit");
  // The first call runs against the upper end, and three steps back leave the 7 expected below, so
  // the level stops at 10.
  StepPicker(journey, edit + "content_Level/Picker", 100);
  StepPicker(journey, edit + "content_Level/Picker", -3);
  StepPicker(journey, edit + "content_Exp/Picker", 12);
  journey.Shot("edit");
  journey.Tap(edit + "Btn_OK");
  journey.Wait(0.5);
  journey.Shot("edited");
  // The OK of the edit page leads back to the selection, and this second OK brings the dialog that
  // reports the levels as set.
  journey.Tap(select + "Btn_OK");
  Confirm(journey, "set");
  EXPECT_EQ(PracticeLevel(1), 7);
  EXPECT_EQ(PracticeLevel(9), lastBefore);

  // Opened again and left from the edit page by Back. The 7 still expected of character 2 shows
  // that nothing was set this time.
  Open(journey, "自主練Lv変更", select + "ScrollV");
  journey.Tap(select + "Btn_All");
  journey.Tap(select + "Btn_Edit");
  journey.Back();

  const std::string window = "Safe/window_001/";
  Open(journey, "自主練Lvリセット", window + "ScrollV");
  journey.Tap(ScrollToRow(journey, window + "ScrollV", "阮大海") + "/Node_Checkbox2");
  journey.Wait(0.2);
  journey.Shot("reset");
  journey.Tap(window + "Btn_OK");
  Confirm(journey, "was-reset");
  EXPECT_EQ(PracticeLevel(1), 1);
  EXPECT_EQ(PracticeLevel(2), 7);

  Open(journey, "自主練回数実行", window + "ScrollV");
  // The flag says whether holding Plus may take the count past 10. The second practice must stay
  // at or below that, and the server must not list it as finished.
  for (const auto& [name, count] :
       {std::pair("ID: 1, 名稱: 音階三遍", true), std::pair("ID: 4, 名稱: 去年的集訓", false)}) {
    const std::string picker = ScrollToRow(journey, window + "ScrollV", name) + "/window/Picker/";
    journey.Hold(picker + "PlusButton", 1.5);
    journey.Run(2);
    EXPECT_EQ(std::stoi(TextOf(picker + "Count/Text")) > 10, count) << name;
  }
  journey.Shot("counts");
  journey.Tap(window + "Btn_OK");
  Confirm(journey, "counted");
  WaitForMenu(journey);
  WithPlayer([](sample::Player& me) {
    EXPECT_EQ(me.practice.standings[1].level, 1);
    EXPECT_EQ(me.practice.standings[2].level, 7);
    EXPECT_EQ(me.practice.standings[2].exp, 12);
    EXPECT_TRUE(me.practice.finished.contains(1));
    EXPECT_FALSE(me.practice.finished.contains(4));
  });

  // The scales were all that stood before the whole piece.
  Visit(journey, {"ButtonObj/CenterRight/Button4"});
  journey.Tap(RowWith("FreePracticeSelect/window/ScrollV/ScrollV/Scroll/Content", "整首走一次"));
  journey.Wait(2);
  journey.Tap("Page1/Chara1/Change");
  journey.Wait(3);
  journey.Shot("members");
  EXPECT_EQ(MemberStatus(1, "txt_Value"), MasterData::Texts().free_practice9() + "1");
  EXPECT_EQ(MemberStatus(2, "txt_Value"), MasterData::Texts().free_practice9() + "7");
}

// Plays through both result previews and checks that the tutorial step, the debug flag and the
// server's last request are as they should be afterwards.
TEST_F(GrowthTools, ResultsArePreviewedAndLeaveThePlayerAsBefore) {
  pilot::Journey journey("debug-results", StartAsTester("done"));
  GoToMenu(journey);
  const int tutorialStep = UserData::Get()->m_TutorialStep;
  std::string lastCall;
  WithPlayer([&](sample::Player& me) { lastCall = me.answered.request; });
  // The screen's name serves twice: with Debug before it for the tool, and alone for the screen
  // that the tool loads.
  for (const auto& [label, screen, pages] :
       {std::tuple("確認關卡結算", "BattleResult", 3), std::tuple("音樂會結算", "ConcertResult", 1)}) {
    const std::string tool = Format("Debug{0}/UICanvas/UI/", screen);
    Open(journey, label, tool + "LoadButton");
    journey.Tap(tool + "RankPlusButton");
    EXPECT_EQ(TextOf(tool + "RankText"), "Rank C");
    for (const char* button : {"RankMinusButton", "RankMinusButton", "CharaPlusButton"})
      journey.Tap(tool + button);
    journey.Shot("chosen");
    journey.Tap(tool + "LoadButton");
    for (int page = 1; page <= pages; ++page) {
      journey.Wait(14);
      // The dialog comes for some results and not for others. When it is up, it is answered before
      // the page's own button is tapped.
      if (IsShown("RankUP_Dialog")) Confirm(journey, "rank-up", "RankUP_Dialog/Btn_OK");
      journey.Shot("page");
      journey.Tap(Format("{0}/UICanvas/Page{1}/NextButton", screen, page));
    }
    // The first step undoes the CharaPlusButton above, and the second goes back past the first
    // character, round to the last.
    for (const char* button : {"CharaMinusButton", "CharaMinusButton", "LoadButton"})
      journey.Tap(tool + button);
    journey.WaitForPart(Format("Debug{0}/UICanvas/Dialog", screen));  // the last character has no card
    journey.Wait(1.2);
    journey.Tap(tool + "CloseButton");
    WaitForMenu(journey);
    EXPECT_FALSE(DebugFlag::Value(DebugFlag::Type::RESULT_CHECK));
  }
  EXPECT_EQ(UserData::Get()->m_TutorialStep, tutorialStep);
  WithPlayer([&](sample::Player& me) { EXPECT_EQ(me.answered.request, lastCall); });
}

}  // namespace
}  // namespace game
