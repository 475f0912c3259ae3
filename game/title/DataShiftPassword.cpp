// A code for another device, guarded by a password that the player chooses. Both stand on the screen and are
// kept nowhere.
#include "game/frame/ScreenParts.h"
#include "game/master/StrTable.h"
#include "game/title/DataShiftWindow.h"
#include "game/ui/DialogBehavior.h"
#include "game/ui/UIHelper.h"
#include "game/util/ScreenPoints.h"
#include "game/util/Texts.h"

namespace game {
namespace {

constexpr int SHORTEST = 4, LONGEST = 12;

// Both limits are included: 4 and 12 units pass, 3 and 13 do not, and an empty entry fails.
bool IsLongEnough(const std::string& password) {
  const auto length = static_cast<int>(UnitCount(password));
  return length >= SHORTEST && length <= LONGEST;
}

}  // namespace

void DataShiftWindow::StepDataShiftCodeCopy() {
  PlaySe(Se::CATEGORY_OK);
  CopyDlgAnimator->Play("up_1", 0);
  Util::CopyString(DataShiftCode);
}

Step DataShiftWindow::StepPassword() {
  PlaySe(Se::CATEGORY_OK);
  return PasswordDlg();
}

// The panel stays open until there is a code, or none is wanted.
Step DataShiftWindow::PasswordDlg() {
  // The parts are looked up on every opening. The loop below then repeats until the entries are
  // accepted or the player cancels, and only accepted entries reach the request after it.
  const Ref<Node> panel = Panel("Pass_Setting");
  PasswordDlgCGrp = panel->Need<CanvasGroup>("");
  PasswordDlgAnim = panel->Need<Animator>("");
  PasswordDlgInput01 = panel->Need<InputField>("Password_1/InputField");
  PasswordDlgInput02 = panel->Need<InputField>("Password_2/InputField");
  // Background, panel and blur are switched together, so that no way out leaves one of them
  // behind.
  const auto show = [this](bool isShown) {
    BackgroundImg->GetNode()->SetActive(isShown);
    PasswordDlgCGrp->GetNode()->SetActive(isShown);
    DLGBlur->SetEnabled(isShown);
  };

  BackgroundImg->SetColor(UIHelper::INIT_COLOR);
  show(true);
  co_await OpenPassword();
  for (;;) {
    // The wait below runs only while LastPressState is NONE, so the press that closed an error
    // dialog must be reset before each round.
    PreparePassword();
    while (LastPressState == PRESS_STATE::NONE) {
      if (Util::IsPressEscape()) LastPressState = PRESS_STATE::CANCEL;
      co_await NextFrame();
    }
    const bool isCanceled = LastPressState == PRESS_STATE::CANCEL;
    PlaySe(isCanceled ? Se::CANCEL : Se::CHOICE);
    const std::string first = PasswordDlgInput01->Text(), second = PasswordDlgInput02->Text();
    // Two equal entries pass or fail the length together. With 3 and 4 units only one fails, so
    // this is false, but the entries differ and TYPE_01 is shown. Twice the same 3 units gives
    // TYPE_00. More than 12 units in both counts here as well.
    const bool isTooShort = !IsLongEnough(first) && !IsLongEnough(second);
    if (!isCanceled && !isTooShort && first == second) {
      DataShiftPassword = second;
      break;
    }
    // The panel leaves before the error dialog comes, and OpenPassword brings it back with empty
    // fields.
    PasswordDlgAnim->Play("Out", 0);
    co_await UIHelper::WaitAnimation(PasswordDlgAnim, BackgroundImg);
    if (isCanceled) {
      // Cancelling leaves the previous code and password untouched, since neither has been
      // assigned yet.
      show(false);
      co_return;
    }
    co_await PasswordErrorDlg(isTooShort ? PASWORD_ERROR::TYPE_00 : PASWORD_ERROR::TYPE_01);
    co_await OpenPassword();
  }

  DBConnect* connect = DBConnect::Get();
  co_await Checked(connect->SendMigrationGenerateCode(DataShiftPassword));
  DataShiftCode = DBConnect::GetMigrationGenerateCodeReceive(connect->m_ResponseJson);
  // This animation is not waited for. Background and blur stay on behind the panel with the result
  // and go when that is closed.
  PasswordDlgAnim->Play("Out", 0);
  co_await PassCompleteDlg();
  show(false);
}

// No coroutine itself: the fields are emptied and the animation starts at the call, and only the
// wait is handed back.
Step DataShiftWindow::OpenPassword() {
  for (const Ref<InputField>& field : {PasswordDlgInput01, PasswordDlgInput02}) field->SetText("");
  PlaySe(Se::MENU);
  PasswordDlgAnim->Play("In", 0);
  return UIHelper::WaitAnimation(PasswordDlgAnim, BackgroundImg);
}

void DataShiftWindow::PreparePassword() {
  for (const Ref<InputField>& field : {PasswordDlgInput01, PasswordDlgInput02}) {
    field->SetText("");
    field->SetLimit(0);  // what is too long is cut at the entry's end
    Clean(field, LONGEST);
  }
  DialogBehavior::Reset();
}

Step DataShiftWindow::PassCompleteDlg() {
  const Ref<Node> panel = Panel("Pass_complete");
  // Code and password are written into the labels before PanelStep runs the panel, so both members
  // must be set by then.
  panel->Need<Label>("Code/txt_Code")->SetText(DataShiftCode);
  panel->Need<Label>("Password/txt_Password")->SetText(DataShiftPassword);
  return PanelStep("Pass_complete", PRESS_STATE::DECISION);
}

Step DataShiftWindow::PasswordErrorDlg(PASWORD_ERROR error) {
  return NormalDialogStep(STR_TABLE::DATASHFIT_HEADING_SETTING(),
                          error == PASWORD_ERROR::TYPE_00 ? STR_TABLE::DATASHFIT_CONTENT_PASSWORD00()
                                                          : STR_TABLE::DATASHFIT_CONTENT_PASSWORD01());
}

}  // namespace game
