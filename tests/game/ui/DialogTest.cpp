// What becomes of an answer, and what else is easily overlooked about dialogs.
#include "game/ui/CheckDialog.h"
#include "game/ui/DialogBehavior.h"
#include "game/ui/RewardListDialog.h"
#include "game/ui/SimpleDialog.h"
#include "game/ui/UIOCommonButton.h"
#include "game/util/Objects.h"
#include "tests/game/ui/DialogStage.h"

namespace game {
namespace {

using Type = SimpleDialog::DialogType;
using Result = SimpleDialog::Result;

class DialogTest : public DialogStage {
 protected:
  DialogTest() : DialogStage("dialog-rules") {}

  // Waits for the part to appear before it reads the label, so it can be used right after a tap
  // that opens something.
  std::string TextOf(const std::string& path) { return journey.WaitForPart(path)->Get<Label>()->Text(); }
};

// Each case drives a dialog of its own and compares three things: the result, whether it counts as
// an escape, and whether the closing sound was heard. Going back does not mean the same
// everywhere: a question yields NONE and an escape, NORMAL2 yields OK, and NORMAL4 yields NG.
TEST_F(DialogTest, AnswersOfTheCommonDialog) {
  const auto back = [this] { journey.Back(); };
  // Gives back a function that taps later, when Ask calls it. It keeps just the pointer to the
  // name, which is enough for the literals in the table.
  const auto tap = [this](const char* button) { return [this, button] { journey.Tap(button); }; };
  struct Case {
    const char* name;
    Type type;
    bool isDisabled;
    std::function<void()> answer;
    Result result;
    // isNo expects exactly the closing sound as the last one heard; a case with false has to end
    // with something else.
    bool isEscape, isNo;
    // The last case sets 0 and so taps the button without giving the window time to open.
    double delay = 0.5;
  };
  const Case cases[] = {
      {"back from a message", Type::NORMAL, false, back, Result::NONE, false, false},
      {"back from a question", Type::CHECK, false, back, Result::NONE, true, true},
      {"no", Type::CHECK, false, tap("basewin/Btn_Cancel"), Result::NG, false, true},
      {"disabled", Type::CHECK, true, tap("basewin/Btn_OK"), Result::DISABLE, false, true},
      {"the third button", Type::COMMON, false, tap("CommonButton"), Result::COMMON, false, false},
      {"a kind that there is not", Type{9}, false, tap("basewin/Btn_OK"), Result::OK, false, false},
      {"back from a story's terms", Type::NORMAL2, false, back, Result::OK, false, false},
      {"back from opening a story", Type::NORMAL4, false, back, Result::NG, false, true},
      {"a story that cannot open", Type::NORMAL4, true, tap("Btn_Release"), Result::DISABLE, false, true},
      {"back from an event's end", Type::NORMAL3, false, back, Result::NONE, false, false},
      {"while it opens", Type::CHECK, false, tap("basewin/Btn_OK"), Result::OK, false, false, 0},
  };
  for (const Case& one : cases) {
    const Ref<SimpleDialog> dialog = below->CreateSubScene<SimpleDialog>();
    dialog->SetType(one.type);
    // With this set, a tap on the button that would agree gives DISABLE instead of OK, and the
    // closing sound.
    dialog->bDisableButton = one.isDisabled;
    Ask(dialog->Drive(), one.answer, one.delay);
    EXPECT_EQ(dialog->result, one.result) << one.name;
    EXPECT_EQ(dialog->isOptionSystem_Escape, one.isEscape) << one.name;
    EXPECT_EQ(heard == Sound::Se::CLOSE, one.isNo) << one.name;
    // The cases use the same paths for their buttons, so a dialog has to go before the next one is
    // made.
    below->ReleaseSubScene(dialog);
  }
}

TEST_F(DialogTest, WordsOfTheCommonDialog) {
  const Ref<SimpleDialog> dialog = below->CreateSubScene<SimpleDialog>();
  // Two empty lines, a line with a bar in it, and one that holds nothing but a wide space. What is
  // shown is a single line break and the third line: the bar stays as it is, and the wide space at
  // the end is gone.
  const ConstText::DialogText text("標題", std::vector<std::string>{"", "", "一|二", "　"});
  dialog->SetOkBtnText("好");
  dialog->SetType(Type::CHECK);  // has the last word
  dialog->SetText(text);
  Ask(dialog->Drive(), [&] {
    EXPECT_EQ(TextOf("basewin/thissentence"), "\n一|二");
    EXPECT_EQ(TextOf("Btn_OK/button_036_normal/Button/Normal/Words/Line/Label"), "OK");
    EXPECT_EQ(TextOf("Btn_Cancel/button_038_normal/Button/Normal/Words/Line/Label"), "取消");
    journey.Back();
  });
}

// A tap on yes without the tick opens a second dialog with the text set here and leaves the first
// one open and undecided.
TEST_F(DialogTest, YesNeedsTheTick) {
  const Ref<CheckDialog> dialog = below->CreateSubScene<CheckDialog>();
  dialog->DisableDialogText = {"確認", std::string_view("請先勾選方框。")};
  Ask(dialog->Drive(), [&] {
    const std::string yes = "window_001/Btn_OK_1", box = "CheckBox/txt_Check/Btn_Check";
    journey.Tap(yes);
    EXPECT_EQ(TextOf("basewin/thissentence"), "請先勾選方框。");
    journey.Tap("basewin/Btn_OK");
    // Gives the second dialog time to close before the box beneath it is tapped.
    journey.Wait(0.8);
    EXPECT_EQ(dialog->Result, CheckDialog::RESULT::NONE);
    // Two taps set the tick and take it away again, and still the button is not marked as
    // disabled. The third tap leaves the box ticked, so that yes now ends the dialog with OK.
    journey.Tap(box);
    journey.Tap(box);
    EXPECT_FALSE(dialog->GetNode()->GetBelow<UIOCommonButton>()->m_IsDisable);
    journey.Tap(box);
    journey.Tap(yes);
  });
  EXPECT_EQ(dialog->Result, CheckDialog::RESULT::OK);
}

// Puts a window together by hand inside the timetable's canvas and lets DialogBehavior run it,
// without a SubScene of its own. The answer arrives through the static LastPressState, which both
// runs share.
TEST_F(DialogTest, DialogsInsideAScreen) {
  const Ref<Node> canvas = below->Need("UICanvas");
  const Ref<Image> ground = Node::CreateWithRect("Ground", canvas)->Add<Image>();
  const Ref<Node> window = Instantiate(LoadTemplate("Widget/DialogWindow"), canvas);
  const Ref<Node> button = Instantiate(LoadTemplate("Widget/UIOButton"), window);
  // The same layer that the timetable's own node has in its template.
  Util::SetLayer(*window, "Dialog");
  button->Get<UIOCommonButton>()->SetOnClick(&DialogBehavior::OnClickOK);
  const auto run = [&] {
    return DialogBehavior{ground, window->Get<CanvasGroup>(), window->Get<Animator>()}.Processing(
        PRESS_STATE::CANCEL);
  };
  Ask(
      run(),
      [&] {
        // Called directly and with no delay, so it falls into the opening and must leave
        // LastPressState at NONE. Half a second later the same handler, now reached by a tap,
        // decides.
        DialogBehavior::OnClickOK();
        journey.Wait(0.5);
        EXPECT_EQ(SubScene::LastPressState, PRESS_STATE::NONE) << "it was still opening";
        journey.Tap("UIOButton");
      },
      0);
  EXPECT_EQ(SubScene::LastPressState, PRESS_STATE::DECISION);
  EXPECT_FALSE(window->Active());
  // The second run takes the window that the first one has hidden, so it also shows that the same
  // nodes can be opened again. Going back yields the CANCEL that was handed to Processing.
  Ask(run(), [&] { journey.Back(); });
  EXPECT_EQ(SubScene::LastPressState, PRESS_STATE::CANCEL);
}

TEST(RewardListDialogTest, ListsEachThingOnce) {
  using Rewards = RewardListDialog::Rewards;
  // The two entries that begin with 8, 5 become one with 2 + 3 = 5. The result is in order as
  // well: the entry with 1 came last and now stands first.
  EXPECT_EQ(RewardListDialog::SummarizeList({{8, 5, 2}, {8, 5, 3}, {1, 0, 100}}),
            (Rewards{{1, 0, 100}, {8, 5, 5}}));
}

}  // namespace
}  // namespace game
