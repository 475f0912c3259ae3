/*
 * Runs a state machine over three panels: the drums, the question whether the date is right, and
 * the result. Buttons and the back key do not act themselves. They leave a step in ResStep, which
 * MainStep moves into m_Step at the end of a pass and carries out in the next one. The values of
 * the drums go to YearVal and MonVal first and reach ResultYear and ResultMon only once the player
 * has confirmed them.
 */
#include "game/title/AgeCheckDialog.h"

#include "game/assets/Sound.h"
#include "game/ui/NumberScroll.h"
#include "game/ui/UIOCommonButton.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(AgeCheckDialog);

// --- The panels ---

AgeCheckDialog::Panel::Panel(const Ref<Node>& part) : ShopDialogBase(part), window(part->Need("window_011")) {
  SetAnimComponent(*window);
}

void AgeCheckDialog::CheckDialog::SetButton(SimpleFunc ok, SimpleFunc cancel) {
  OkButton->SetOnClick(std::move(ok));
  CanselButton->SetOnClick(std::move(cancel));
}

void AgeCheckDialog::InputConfirm::setYearOrMonText(int year, int month) {
  YearText->SetText(std::to_string(year));
  MonText->SetText(std::to_string(month));
}

void AgeCheckDialog::ResultDialog::SetDialog(int year, int month) {
  YearText->SetText(std::to_string(year));
  // DayText shows the month: SetUp ties it to the label "txt_MonthNum".
  DayText->SetText(std::to_string(month));
}

void AgeCheckDialog::ResultDialog::SetButton(SimpleFunc ok) {
  OkButton->SetOnClick(std::move(ok));
}

void AgeCheckDialog::SetUp() {
  DialogScene::SetUp();
  const Ref<Node> canvas = Need("UICanvas");

  // This assignment replaces the whole struct, so the drums and buttons have to be looked up after
  // it.
  checkDialog = CheckDialog(canvas->Need("AgeCheck_1"));
  const Ref<Node> entry = checkDialog.window;
  checkDialog.YearScroll = entry->Need<NumberScroll>("DrumRoll/YearScroll/Parent");
  checkDialog.DayScroll = entry->Need<NumberScroll>("DrumRoll/NumberScroll/Parent");
  checkDialog.OkButton = entry->Need<UIOCommonButton>("buttonSet1/Btn_OK/button_036_normal");
  checkDialog.CanselButton = entry->Need<UIOCommonButton>("buttonSet1/Btn_Cancel/button_038_normal");

  inputConfirm = InputConfirm(canvas->Need("InputConfirm"));
  const Ref<Node> question = inputConfirm.window;
  inputConfirm.Ok = question->Need<UIOCommonButton>("Btn_OK/button_036_normal");
  inputConfirm.Cancel = question->Need<UIOCommonButton>("Btn_Cancel/button_038_normal");
  inputConfirm.YearText = question->Need<Label>("Birth/txt_YearNum");
  inputConfirm.MonText = question->Need<Label>("Birth/txt_MonthNum");

  resultDialog = ResultDialog(canvas->Need("RegistrationComplete"));
  const Ref<Node> result = resultDialog.window;
  resultDialog.YearText = result->Need<Label>("Birth/txt_YearNum");
  resultDialog.DayText = result->Need<Label>("Birth/txt_MonthNum");
  resultDialog.OkButton = result->Need<UIOCommonButton>("Btn_OK/button_036_normal");

  checkDialog.SetActive(false);
  inputConfirm.SetActive(false);
  resultDialog.SetActive(false);
}

// --- The steps ---

void AgeCheckDialog::InitAgeCheck() {
  // A dialog that is driven a second time must not report the earlier answer.
  ResultYear = ResultMon = 0;
  m_Step = STEP::CHECK_INIT;
  ResStep = STEP::NONE;
}

Step AgeCheckDialog::Drive() {
  InitAgeCheck();
  m_Veil->Play("In", 0);
  co_await MainStep();
}

void AgeCheckDialog::SetStep(STEP step) {
  ResStep = step;
}

// Gives a click handler that only notes the step. It holds a plain pointer to this dialog, so it
// must not run after the dialog is gone.
SimpleFunc AgeCheckDialog::Requests(STEP step) {
  return [this, step] { SetStep(step); };
}

// What is pressed while a panel opens is served as soon as it is open.
Step AgeCheckDialog::MainStep() {
  Sound* sound = Sound::Get();
  for (;; co_await NextFrame()) {
    switch (m_Step) {
      case STEP::CHECK_INIT:
        checkDialog.SetActive(true);
        checkDialog.SetButton(Requests(STEP::CHECK_OK), Requests(STEP::CHECK_CANCEL));
        // Set before the opening is awaited, so that a button pressed meanwhile can overwrite it:
        // CHECK_OK then follows instead of CHECK_ESC.
        SetStep(STEP::CHECK_ESC);
        co_await checkDialog.SetWindowInAnim();
        break;
      case STEP::CHECK_ESC:
        // Checked on every pass while the panel waits. If a button was pressed just before, the
        // back key replaces its request.
        if (Util::IsPressEscape()) SetStep(STEP::CHECK_CANCEL);
        break;
      case STEP::CHECK_OK:
        sound->PlaySe(Sound::Se::CHOICE);
        SetStep(STEP::CONFIRM_INIT);
        checkDialog.YearScroll->SetOkButton();
        checkDialog.DayScroll->SetOkButton();
        break;
      case STEP::CHECK_CANCEL:
        sound->PlaySe(Sound::Se::CANCEL);
        // Leaves the results as InitAgeCheck set them, so the caller finds 0 and 0.
        m_Veil->Play("Out", 0);
        co_await checkDialog.SetWindowOutAnim();
        checkDialog.SetActive(false);
        co_return;
      case STEP::CONFIRM_INIT: {
        const NumberScroll &year = *checkDialog.YearScroll, &month = *checkDialog.DayScroll;
        // The year gets one more than the month does: initVal 1980 and Num 9 give 1990, while
        // initVal 1 and Num 4 give month 5.
        YearVal = year.initVal + year.Num + 1;
        MonVal = month.initVal + month.Num;
        co_await checkDialog.SetWindowOutAnim();
        checkDialog.SetActive(false);
        inputConfirm.setYearOrMonText(YearVal, MonVal);
        inputConfirm.Ok->SetOnClick(Requests(STEP::CONFIRM_OK));
        inputConfirm.Cancel->SetOnClick(Requests(STEP::CONFIRM_CANCEL));
        // Set after the drums have closed, so that a late press of their buttons is overwritten
        // and cannot skip the question.
        SetStep(STEP::CONFIRM_ESC);
        co_await inputConfirm.SetWindowInAnim();
        break;
      }
      case STEP::CONFIRM_ESC:
        if (Util::IsPressEscape()) SetStep(STEP::CONFIRM_CANCEL);
        break;
      case STEP::CONFIRM_OK:
        sound->PlaySe(Sound::Se::CHOICE);
        SetStep(STEP::RESULT_INIT);
        break;
      case STEP::CONFIRM_CANCEL:
        sound->PlaySe(Sound::Se::CANCEL);
        co_await inputConfirm.SetWindowOutAnim();
        inputConfirm.SetActive(false);
        SetStep(STEP::CHECK_INIT);  // now, so that a late touch of its other button does not count
        break;
      case STEP::RESULT_INIT:
        co_await inputConfirm.SetWindowOutAnim();
        inputConfirm.SetActive(false);
        // The answer counts from here on, even before the player closes the result.
        ResultYear = YearVal;
        ResultMon = MonVal;
        resultDialog.SetButton(Requests(STEP::RESULT_OK));
        resultDialog.SetDialog(ResultYear, ResultMon);
        SetStep(STEP::RESULT_ESC);
        co_await resultDialog.SetWindowInAnim();
        break;
      case STEP::RESULT_ESC:
        // Nothing is left to refuse, so the back key does the same as OK.
        if (Util::IsPressEscape()) SetStep(STEP::RESULT_OK);
        break;
      case STEP::RESULT_OK:
        sound->PlaySe(Sound::Se::CHOICE);
        m_Veil->Play("Out", 0);
        co_await resultDialog.SetWindowOutAnim();
        resultDialog.SetActive(false);
        co_return;
      case STEP::NONE:
      case STEP::CHECK_BACK_INIT:
        break;
    }
    const bool isWaiting =
        m_Step == STEP::CHECK_ESC || m_Step == STEP::CONFIRM_ESC || m_Step == STEP::RESULT_ESC;
    // A waiting step stays until something is requested, while any other runs once. CHECK_INIT,
    // for example, is cleared here and then replaced by the CHECK_ESC it asked for.
    if (!isWaiting) m_Step = STEP::NONE;
    // Taking a request also empties ResStep, so that it is served only once.
    if (ResStep != STEP::NONE) m_Step = std::exchange(ResStep, STEP::NONE);
  }
}

}  // namespace game
