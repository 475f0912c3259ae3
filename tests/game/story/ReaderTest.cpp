// What readers of stories can do beside reading.
#include "game/player/UserData.h"
#include "game/story/StorySubEvent.h"
#include "game/story/script/ConditionData.h"
#include "game/story/stage/StorySelectWindowManager.h"
#include "game/story/stage/StoryTalkWindowManager.h"
#include "game/ui/UIOCommonButton.h"
#include "tests/game/ui/DialogStage.h"

namespace game {
namespace {

const std::string MENU = "FrontCanvas/safe_area/BottomRight/Menu/";
const std::string LOG = MENU + "BackLogOpenButton/button", SKIP = MENU + "SkipButton/button";

class ReaderTest : public DialogStage {
 protected:
  // Say needs the story and its talk window, so it comes after the story has been created and hung
  // beneath the host, whose conditionData_ it changes.
  ReaderTest() : DialogStage("reader"), host(SubScene::Create<StorySubEvent>()) {
    story = SubScene::Create<SubEvent>();
    story->SetParent(host);
    Say("魚還沒來，貓先來了。|……牠說牠會等。");
    journey.Wait(0.5);
  }

  // As the command of a message leaves it: typed, and waiting for the reader.
  void Say(const std::string& line) {
    // Auto is switched off here, so a page that turns later in a test does so by a tap unless the
    // test switches auto on itself.
    StorySubEvent::ConditionData& state = *host->conditionData_;
    auto& talk = *story->talkWindowManager_;
    state.isAutoFlag_ = false;
    talk.SetActive();
    talk.SetTalkText(line);
    talk.FullOpenText();
    talk.SetEndText();
    // The log button answers under this tag name; a test below sets another one and finds the log
    // shut.
    story->activeTagName_ = "メッセージ";
    // The line goes into the log as well, so each test starts with one row there.
    host->PushBackLogElem(-1, "阮大海", line, "", false);
  }

  // Seconds until the page is turned.
  double ReadOn() {
    // Counts one frame for each time the condition is asked, and moves the auto timer once with
    // it. Thirty frames make a second.
    int frames = 0;
    journey.WaitFor("the next page", [&] {
      ++frames;
      story->UpdateAutoTimer();
      return story->CheckNextButton(false, SubEvent::AUTO_TIMER);
    });
    return frames / 30.0;
  }

  Ref<StorySubEvent> host;
  Ref<SubEvent> story;
};

TEST_F(ReaderTest, StageKeepsThePaceOfTheReader) {
  StorySubEvent::ConditionData& state = *host->conditionData_;
  // Dividing the two answers leaves only the factor, whatever the base time is: 1 normally,
  // autoSpeed_ while auto is on, and 20 while skipping, which wins over auto.
  const auto pace = [&](bool is_auto, bool is_skip) {
    state.isAutoFlag_ = is_auto;
    state.isSkipFlag_ = is_skip;
    return story->GetTime(1, true) / story->GetTime(1, false);
  };
  state.autoSpeed_ = 5;
  EXPECT_FLOAT_EQ(pace(false, false), 1);
  EXPECT_FLOAT_EQ(pace(true, false), 5);
  EXPECT_FLOAT_EQ(pace(true, true), 20);
  state.isSkipFlag_ = false;
}

TEST_F(ReaderTest, PagesTurnByThemselvesAfterASecondForEachLine) {
  story->SetAuto(true, false);
  host->conditionData_->autoSpeed_ = 1;
  story->lowerTimer_ = 0;
  // The tolerance of 0.1 seconds is three frames.
  EXPECT_NEAR(ReadOn(), 2.5, 0.1);

  // Both timers start again from nothing. The 150 frames below are 5 seconds, twice the time that
  // turned the page above, so only the open log can hold it back.
  story->autoTimer_ = 0;
  story->lowerTimer_ = 0;
  story->OpenBackLog();
  for (int i = 0; i < 150; ++i) {
    journey.Run();
    story->UpdateAutoTimer();
    ASSERT_FALSE(story->CheckNextButton(false, SubEvent::AUTO_TIMER)) << "somebody reads back";
  }
}

TEST_F(ReaderTest, HiddenWindowsComeBackWithATapThatTurnsNoPage) {
  journey.Tap("TopLeft/Menu/HideButton");
  journey.Wait(0.5);
  EXPECT_FALSE(story->Need(MENU)->ActiveInTree());
  journey.TapAt({667, 300});
  journey.Wait(0.5);
  EXPECT_TRUE(story->Need(MENU)->ActiveInTree());
  // The tap that brought the windows back is used up by that. The next one hits the same point,
  // but now the windows are there and it counts as a wish to read on.
  EXPECT_FALSE(story->CheckNextButton(false, SubEvent::AUTO_TIMER));
  journey.TapAt({667, 300});
  journey.Run();
  EXPECT_TRUE(story->CheckNextButton(false, SubEvent::AUTO_TIMER));
}

TEST_F(ReaderTest, LinesAlreadyReadCanBeReadAgain) {
  host->PushBackLogSelectionElem("", {"等魚", "等貓", "走路回家"}, 1);
  host->PushBackLogSystemElem("得到了一張車票。");
  // Under a tag that is not a message the button does nothing, so the first tap must leave the log
  // closed.
  story->activeTagName_ = "ヘルプ以外";
  journey.Tap(LOG);
  EXPECT_FALSE(story->IsBackLog()) << "the stage is busy";

  story->activeTagName_ = "メッセージ";
  journey.Tap(LOG);
  journey.Wait(0.5);
  journey.Shot("lines");
  const Ref<Node> rows = story->Need("BackLogCanvas/Window/Content/List/Scroll/Content");
  // The line from Say, the choice and the system line. The choice lists three answers, which makes
  // its row higher than the one-line row after it.
  ASSERT_EQ(rows->ChildCount(), 3);
  EXPECT_GT(rows->Child(1)->Height(), rows->Child(2)->Height());

  journey.Tap("BackLogCanvas/Window/Content/CloseButton");
  journey.Wait(0.5);
  EXPECT_FALSE(story->IsBackLog());
  EXPECT_TRUE(story->talkWindowManager_->activeFlag_);
}

TEST_F(ReaderTest, TheLogScrollsUnderItsVoices) {
  for (int i = 0; i < 12; ++i) host->PushBackLogElem(-1, "阮大海", "有。", "voice", false);
  journey.Tap(LOG);
  journey.Wait(0.5);
  const Ref<ScrollArea> list = story->Need<ScrollArea>("BackLogCanvas/Window/Content/List/Scroll");
  int heard = 0;
  // The buttons are looked up in the open log, so it has to be open before this. Each handler is
  // replaced by a counter that refers to the local heard.
  for (const Ref<UIOCommonButton>& voice : list->GetNode()->GetAllBelow<UIOCommonButton>())
    voice->SetOnClick([&heard] { ++heard; });
  const std::string voice = "List/Scroll/Content/10/Voice";
  const float before = list->VerticalPosition();
  // The finger comes down on a voice button and moves. That must scroll the list and not count as
  // a click on the button.
  journey.Drag(voice, {0, -40});
  EXPECT_GT(list->VerticalPosition(), before);
  EXPECT_EQ(heard, 0);

  // The list is thrown and then touched. The touch only stops it; a tap on the list at rest is
  // what plays the voice.
  list->SetVelocity({0, -900});
  journey.Hold(voice, 0.1);
  EXPECT_EQ(list->Velocity(), Vec2(0)) << "a finger has stopped it";
  EXPECT_EQ(heard, 0);
  journey.Tap(voice);
  EXPECT_EQ(heard, 1);
}

TEST_F(ReaderTest, SkippingAsksFirst) {
  auto& choices = *story->selectWindowManager_;
  // While procFlag_ is up, the skip button must not even open the question.
  choices.procFlag_ = true;
  journey.Tap(SKIP);
  EXPECT_FALSE(story->IsSkipDialog()) << "a choice cannot be skipped once it is there";
  choices.procFlag_ = false;

  UserData::Get()->config.skip_select = true;
  // Cancel comes first because OK really skips the story. Both rounds open with skip_select at
  // true and untick the box: after Cancel it is still true, after OK it is false.
  for (const bool is_skipped : {false, true}) {
    journey.Tap(SKIP);
    journey.Wait(0.5);
    journey.Shot("skip");
    journey.Tap("SkipDialog/Window/SelectCheckBox");
    journey.Tap(is_skipped ? "SkipDialog/Window/OK" : "SkipDialog/Window/Cancel");
    journey.Wait(0.5);
    EXPECT_FALSE(story->IsSkipDialog());
    EXPECT_EQ(story->CheckSkip(), is_skipped);
    EXPECT_EQ(UserData::Get()->config.skip_select, !is_skipped) << "kept only by those who skip";
  }
  EXPECT_FALSE(host->conditionData_->isDialogSkipFlag_);
  EXPECT_TRUE(Root::Get()->IsFade());
  // Skipping has started a fade on Root, which is reached through a static getter, so the fade is
  // taken away before the test ends.
  Root::Get()->FadeActive(false);
}

TEST_F(ReaderTest, OnlyThoseWhomTheScriptLetsComeAlongAreOffered) {
  StorySubEvent::ConditionData& state = *host->conditionData_;
  // Only the flag "1" lets a character come along, so 6 and 0 are offered, while "0" and a text
  // that is no number are not.
  for (const auto& [chara, flag] : {std::pair(6, "1"), {0, "1"}, {3, "0"}, {7, "なし"}})
    state.SetTempCharaDict(chara, "同行可能フラグ", flag);
  // Starts at a character other than the one expected, so that the 0 at the end must come from the
  // choice.
  story->selectCharaID_ = 6;
  const Routine pick = story->StartRoutine(story->StoryCharaSelectStep("誰一起上屋頂？", ""));
  const Ref<Node> people = journey.WaitForPart("StoryCharaSelect/UICanvas/Window/FixScroll/CandidateRow");
  EXPECT_EQ(people->ChildCount(), 2);
  // Cancel in the check leads back to the row, where the same candidate can be tapped again; only
  // OK ends the routine.
  for (const char* answer : {"Btn_Cancel", "Btn_OK"}) {
    journey.Tap("CandidateRow/Candidate");
    journey.Wait(0.5);
    journey.Tap(std::string("partner_check/") + answer);
    journey.Wait(0.5);
  }
  journey.WaitFor("the choice", [&] { return !pick.IsRunning(); });
  EXPECT_EQ(story->selectCharaID_, 0) << "the heroine";
}

TEST_F(ReaderTest, ConcertsOnlyOfferTheWayOut) {
  host->conditionData_->concertFlag_ = true;
  host->isLoadFromConcert = true;
  journey.Run();
  EXPECT_FALSE(story->Need(LOG)->ActiveInTree());
  // No question is answered here: in a concert the button ends the story by itself.
  journey.Tap(SKIP);
  journey.Wait(0.5);
  EXPECT_TRUE(story->CheckFin());
}

}  // namespace
}  // namespace game
