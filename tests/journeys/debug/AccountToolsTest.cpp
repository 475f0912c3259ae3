// The testers' tools that work on the account as a whole, and their controls on the title and in stories.
#include "game/player/LocalSave.h"
#include "game/player/Tutorial.h"
#include "game/story/SubEvent.h"
#include "game/util/Clocks.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/Stories.h"
#include "tests/journeys/debug/TesterVisit.h"

namespace game {
namespace {

// Adds to TesterVisit the steps these tests share: patient presses, dialogs checked by their
// words, and the two menus that lead to the account tools. Effects are checked on the client
// through UserData and on the sample server through WithPlayer.
class AccountToolsTest : public TesterVisit {
 protected:
  static constexpr char STORY_DEBUG[] = "SubEvent/FrontCanvas/safe_area/TopLeft/Debug/";

  // Waits up to 60 seconds for the part, since many presses follow a scene change or a request.
  // The pauses on either side let one window settle before the tap and the next one come up after
  // it.
  static void Press(pilot::Journey& journey, const std::string& part) {
    journey.WaitForPart(part, 60);
    journey.Wait(0.5);
    journey.Tap(part);
    journey.Wait(0.8);
  }
  // Closes the common dialog, which must say this.
  static void ExpectTold(pilot::Journey& journey, const std::string& text) {
    const Ref<Node> dialog = journey.WaitForPart(DIALOG, 60);
    journey.Wait(0.5);
    // The dialog's labels are joined into one string, so the expected text may stand in any of
    // them and need only be a part of it. The closing press makes two calls in a row stand for two
    // dialogs in that order.
    std::string said;
    for (const Ref<Label>& label : dialog->GetAllBelow<Label>(false)) said += label->Text();
    EXPECT_NE(said.find(text), std::string::npos) << said;
    Press(journey, DIALOG_OK);
  }
  static void OpenTitleCommand(pilot::Journey& journey, const std::string& label, int button) {
    Press(journey, ScrollToRow(journey, "DebugMenuTitle/UICanvas/RectMask/TopMenu/Window", label) +
                       "/Button" + std::to_string(button));
  }
  // Starts the jump and leaves its dialog open for the caller. steps is the number of presses on
  // plus, so 0 confirms the step that the tool offers at first.
  static void JumpAhead(pilot::Journey& journey, int steps) {
    OpenCommand(journey, "新手教學測試");
    for (int i = 0; i < steps; ++i) journey.Tap("DebugTutorial/UICanvas/UI/PlusButton");
    journey.Shot("jump");
    journey.Tap("DebugTutorial/UICanvas/UI/DoneButton");
  }
};

// The counterpart of the tester's runs below: with an account begun by Start instead of
// StartAsTester, neither the title nor the story may show the debug parts that those tests press.
TEST_F(AccountToolsTest, APlayersTitleAndStoriesHaveNoTools) {
  pilot::Journey journey("debug-title-closed", Start("step-100"));
  GoToTitle(journey);
  for (const char* part : {"Safe/Debug", "Safe/DebugOnButton"}) EXPECT_FALSE(IsShown(part)) << part;
  journey.Tap(TITLE);
  AgreeUntil(journey, "SubEvent/Camera/BaseCamera");
  EXPECT_FALSE(IsShown(std::string(STORY_DEBUG) + "EndButton"));
  EXPECT_FALSE(IsShown("SubEvent/FrontCanvas/RectMask/Debug"));
}

TEST_F(AccountToolsTest, TheTitlesPanelEndsTheFirstRun) {
  pilot::Journey journey("debug-title", StartAsTester());
  GoToTitle(journey);
  journey.Shot("panel");
  Press(journey, "Debug/DebugHideButton");
  EXPECT_FALSE(IsShown("Safe/Debug"));
  Press(journey, "Safe/DebugOnButton");
  EXPECT_FALSE(DebugFlag::Value(DebugFlag::Type::HIDE_DEBUG));

  Press(journey, "Debug/DebugWebViewButton");
  journey.Shot("web");
  journey.Tap("LogoCanvas/Button", {0.02f, 0.5f});
  const std::pair<const char*, const char*> viewers[] = {
      {"Debug/SoundTestButton", "DebugSound/UICanvas/SafeArea/BackButton"},
      {"Debug/SpineDebugButton", "DebugSpine/UICanvas/RectMask/BackButton"}};
  for (const auto& [open, close] : viewers) {
    Press(journey, open);
    AgreeUntil(journey, close);
    journey.Shot("viewer");
    Press(journey, close);
  }

  // The first press gives two dialogs, a warning and then the result. The second press finds the
  // tutorial finished and gives a different, single message.
  Press(journey, "Debug/TutorialEndButton");
  ExpectTold(journey, "將結束新手教學");
  ExpectTold(journey, "新手教學結束");
  Press(journey, "Debug/TutorialEndButton");
  ExpectTold(journey, "新手教學已結束");
  // With the testers switch off in the sample world the same button must report a failure. The
  // switch goes back on before the retry, which shows that the refusal came from the server's
  // side.
  m_World.WithWorld([](sample::World& world) { world.switches.testers = false; });
  Press(journey, "Debug/LoginResetButton");
  ExpectTold(journey, "無法重置登入獎勵");
  m_World.WithWorld([](sample::World& world) { world.switches.testers = true; });
  Press(journey, "Debug/LoginResetButton");
  ExpectTold(journey, "已重置登入獎勵");

  journey.Tap(TITLE);
  AgreeUntilHome(journey);
  EXPECT_EQ(UserData::Get()->user_name, "乘客");
  // Ending the tutorial from the panel must leave the account as if it had been played: a name,
  // the starting cards, and the tutorial's gacha card in its fixed slot.
  EXPECT_EQ(UserData::Get()->haveCard.Count(), 13u);
  EXPECT_EQ(UserData::Get()->GetCardSlot(Tutorial::GACHA_1_CARD), Tutorial::GACHA_1_CARD_SLOT);
}

TEST_F(AccountToolsTest, TheTitlesMenuMovesFilesAndAccounts) {
  pilot::Journey journey("debug-title-menu", StartAsTester("done"));
  GoToTitle(journey);
  // A copy of the old account, one that the server does not know, and a new one in their place.
  const std::string first = UserData::Get()->m_ShowID;
  Util::SaveFile(Util::PersistentPath("regist_1"),
                 *Util::LoadFile(Util::PersistentPath(Util::USER_REGIST_FILE)));
  Util::SaveFile(Util::PersistentPath("regist_2"), R"({"uuid":"nobody","key":"none","show_id":"1"})");
  Press(journey, "Debug/AccountResetButton");
  ExpectTold(journey, "確定要刪除");
  ExpectTold(journey, "已刪除帳號資料");
  // The reset has made another account by now. The ids must differ, or the check at the end that
  // the second one is still in use would prove nothing, hence ASSERT.
  const std::string second = UserData::Get()->m_ShowID;
  ASSERT_NE(first, second);

  Press(journey, "Debug/DebugMenuButton");
  journey.Shot("menu");
  // Where game_config.dat exists at the moment: first the game folder, then the cache folder.
  const auto copies = [] {
    return std::pair(Util::IsExistFile(Util::GameFilePath("game_config.dat")),
                     Util::IsExistFile(Util::CacheFilePath("game_config.dat")));
  };
  const auto change = [&](int button, const char* outcome) {
    OpenTitleCommand(journey, "重新讀取帳號", button);
    ExpectTold(journey, "是否同意");
    ExpectTold(journey, outcome);
    return copies();
  };
  // Button 3 moves the file to the cache, which gives (false, true). SaveConfig then writes a new
  // one into the game folder, so both exist when button 2 deletes the cached copy, (true, false).
  // Button 1 deletes the remaining one, (false, false). The order matters, as each step starts
  // from the files the last one left.
  EXPECT_EQ(change(3, "已移動"), std::pair(false, true));
  LocalSave::SaveConfig();
  EXPECT_EQ(change(2, "已刪除"), std::pair(true, false));
  EXPECT_EQ(change(1, "已刪除"), std::pair(false, false));

  OpenTitleCommand(journey, "重新讀取帳號", 4);
  journey.Shot("friends");
  Press(journey, "OrderFriends/Decision");
  // Of the two saved accounts one is unknown to the server, which gives this message, and the tool
  // must still go on to the end. Just one friend request is expected for the two files.
  ExpectTold(journey, "使用者不存在");
  ExpectTold(journey, "已完成");
  EXPECT_EQ(m_World.RequestCount(Format("prot={0}", sample::Prot::Friend_OrderFriends)), 1);
  Press(journey, "OrderFriends/BackButton");
  OpenTitleCommand(journey, "重新讀取帳號", 5);
  ExpectTold(journey, "重新讀取成功");
  EXPECT_EQ(UserData::Get()->m_ShowID, second);

  OpenTitleCommand(journey, "ローカル時間変更", 1);
  Press(journey, "DebugLocalTime/UICanvas/UI/CancelButton");
  journey.WaitFor("the clock to close", [] { return !IsShown("DebugLocalTime"); });
  Press(journey, "TopMenu/BackButton");
  journey.Wait(1);
  EXPECT_FALSE(IsShown("DebugMenuTitle"));
}

TEST_F(AccountToolsTest, AnotherDayBringsItsLoginBonus) {
  const std::string window = "DebugLocalTime/UICanvas/UI/Window/";
  pilot::Journey journey("debug-clock", StartAsTester("done"));
  GoToMenu(journey);
  OpenCommand(journey, "local");
  journey.Shot("clock");
  // Two dates are refused here, one with the month lowered and one ten years ahead. Each change is
  // taken back before the next, so that in the end the picker differs from its start by the three
  // days alone.
  journey.Tap(window + "NumberPicker_Month/Digit1/MinusButton");
  Press(journey, window + "OKButton");
  ExpectTold(journey, "此為無效日期");
  journey.Tap(window + "NumberPicker_Month/Digit1/PlusButton");
  journey.Tap(window + "NumberPicker_Year/Digit10/PlusButton");
  Press(journey, window + "OKButton");
  ExpectTold(journey, "此為無效日期");
  journey.Tap(window + "NumberPicker_Year/Digit10/MinusButton");
  StepPicker(journey, window + "NumberPicker_Day", 3);
  Press(journey, window + "OKButton");
  WaitForMenu(journey);
  journey.Shot("both");
  // The local clock runs on while the test does, so the distance to the server's clock is compared
  // with a minute's tolerance.
  EXPECT_NEAR(Util::JapaneseDate().SubSecond(Util::SvrJapaneseDate()), 3 * Date::DAY, Date::MINUTE);
  // Forgets the windows agreed to so far. Otherwise a login bonus from before the change of day
  // could satisfy the check below.
  m_Agreed.clear();
  LeaveMenu(journey);
  EXPECT_TRUE(
      std::ranges::any_of(m_Agreed, [](const std::string& one) { return one.starts_with("LoginBonus"); }));

  OpenMenu(journey);
  OpenCommand(journey, "local");
  Press(journey, window + "ResetButton");
  LeaveMenu(journey);
  EXPECT_FALSE(Util::IsLocalTime());
}

TEST_F(AccountToolsTest, AHandMadeCallIsAnswered) {
  const std::string ui = "DebugProtocolTest/UICanvas/UI/",
                    rows = ui + "Window/InputListScroll/Viewport/Content/";
  pilot::Journey journey("debug-protocol", StartAsTester("done"));
  GoToMenu(journey);
  OpenCommand(journey, "プロトコル");
  // Sent without a protocol number first, which brings up a message to tap away. The row that is
  // there from the start is then deleted, so that the rows added below count from Param1.
  Press(journey, ui + "OKButton");
  journey.Shot("no-number");
  Press(journey, "DebugProtocolTest/UICanvas/Dialog");
  Press(journey, rows + "Param1/Container/DeleteButton");

  journey.Write(ui + "Window/InputIDField", std::to_string(sample::Prot::Debug_SetItems));
  Press(journey, "InputParamTypes/Button3");
  journey.Write(rows + "Param1/Container/InputNameField", "items");
  Press(journey, "InputParamTypes/Button4");
  Press(journey, rows + "Param2/Container");
  // Builds items as a list with one object holding itemQty and itemID. Both fields are written at
  // Param3 because a new entry goes in directly under Param2, its parent, and pushes the earlier
  // one down.
  for (const auto& [name, value] : {std::pair("itemQty", "42"), {"itemID", "1001"}}) {
    Press(journey, rows + "Param2/Container");
    Press(journey, "InputParamTypes/Button1");
    journey.Write(rows + "Param3/Container/InputNameField", name);
    journey.Write(rows + "Param3/Container/InputValueField", value);
  }
  journey.Shot("request");
  Press(journey, ui + "OKButton");
  journey.Shot("reply");
  Press(journey, ui + "Window/Dialog/LogCopyButton");
  EXPECT_TRUE(device::Clipboard().starts_with("code : 0\n\n")) << device::Clipboard();
  // The reply's code alone would not show that the nested parameters arrived in the right shape;
  // the player's count of item 1001 does.
  WithPlayer([](sample::Player& me) { EXPECT_EQ(me.items[1001].count, 42); });
  journey.Back();
  WaitForMenu(journey);
}

TEST_F(AccountToolsTest, TheFirstRunBeginsAgainAtAChosenStep) {
  pilot::Journey journey("debug-jump", StartAsTester("done"));
  GoToMenu(journey);
  JumpAhead(journey, 16);
  ExpectTold(journey, "將回到標題");
  WithPlayer([](sample::Player& me) {
    EXPECT_EQ(me.guides[Tutorial::CHANNEL_MAIN], Tutorial::Step::PRE_GIFT);
    // Sixteen steps lead to PRE_GIFT, just before the concert of quest 16: quests 1 to 15 must be
    // cleared and 16 must not be.
    for (int quest = 1; quest <= 16; ++quest) EXPECT_EQ(me.quests[quest].cleared, quest <= 15) << quest;
  });
  GoToTitle(journey);
  journey.Tap(TITLE);
  AgreeUntil(journey, "SubEvent/Camera/BaseCamera");  // the story before the concert
  EXPECT_LT(UserData::Get()->m_TutorialStep, Tutorial::Step::STAGE_1_CLEAR);
  journey.Shot("there");
}

TEST_F(AccountToolsTest, AJumpBeforeTheLessonsTakesTheirCardBack) {
  pilot::Journey journey("debug-jump-lessons", StartAsTester("rich"));
  GoToMenu(journey);
  JumpAhead(journey, 7);
  ExpectTold(journey, "將回到標題");
  WithPlayer([](sample::Player& me) {
    const sample::Card& card = me.cards.at(Tutorial::GACHA_1_CARD_SLOT);
    EXPECT_EQ(me.guides[Tutorial::CHANNEL_MAIN], Tutorial::Step::GET_CARD_1);
    // The account starts out rich, so the jump has to take back what the card had learned. Its
    // panels go completely, but its level need not be 1, as cleared quests give experience.
    EXPECT_TRUE(card.panels.empty());
    EXPECT_LT(card.level, 10) << "the quests before it have taught it something";
  });
}

TEST_F(AccountToolsTest, AJumpToTheEndPlaysTheConcertToo) {
  pilot::Journey journey("debug-jump-end", StartAsTester("done"));
  GoToMenu(journey);
  // The account has finished the tutorial already. Emptying its stories makes sure that the read
  // mark checked below was set by the jump.
  WithPlayer([](sample::Player& me) { me.stories.clear(); });
  JumpAhead(journey, 20);
  ExpectTold(journey, "將回到標題");
  WithPlayer([](sample::Player& me) {
    EXPECT_TRUE(me.quests[16].cleared);
    EXPECT_TRUE(me.stories[StoryType::MAIN * sample::STORY_KIND + 13000].read);
  });
}

TEST_F(AccountToolsTest, AJumpThatIsNotStoredIsNoSuccess) {
  pilot::Journey journey("debug-jump-lost", StartAsTester("done"));
  GoToMenu(journey);
  // The request that stores the step is dropped, so the jump cannot succeed. The test leaves open
  // what the dialog says, as long as no label in it is the success message.
  m_World.Fail(sample::Fault::DROP, Format("prot={0}", sample::Prot::Tutorial_SetTutorialStep), 9);
  JumpAhead(journey, 0);
  const Ref<Node> dialog = journey.WaitForPart(DIALOG, 60);
  for (const Ref<Label>& label : dialog->GetAllBelow<Label>(false))
    EXPECT_NE(label->Text(), "新手教學設定結束");
}

TEST_F(AccountToolsTest, StoriesHaveTheirControls) {
  const std::string debug = STORY_DEBUG;
  pilot::Journey journey("debug-story", StartAsTester("step-100"));
  GoToTitle(journey);
  journey.Tap(TITLE);
  AgreeUntil(journey, "SubEvent/Camera/BaseCamera");
  journey.WaitForPart("BottomRight/Menu/AutoButton", 60);
  const Ref<SubEvent> story = scenes::FindAnywhere("SubEvent")->Get<SubEvent>();
  story->SetCaption("第一場");
  Press(journey, debug + "DebugButton3");
  EXPECT_EQ(UserData::Get()->config.auto_speed, 3);
  journey.Shot("controls");
  Press(journey, debug + "DebugButton");
  journey.Shot("title");
  journey.WaitFor("the story to go on", [] { return IsShown("BottomRight/Menu/AutoButton"); });
  journey.Wait(6);
  journey.Tap(debug + "EndButton");
  // The Ref turns false once the story has been destroyed, so this waits for the scene itself to
  // go and not just for its controls.
  journey.WaitFor("the story's end", [&] { return !story; });
}

}  // namespace
}  // namespace game
