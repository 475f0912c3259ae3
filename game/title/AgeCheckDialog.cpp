#include "game/title/AgeCheckDialog.h"

#include "game/ui/DialogBehavior.h"
#include "game/ui/NumberScroll.h"
#include "game/ui/UIOCommonButton.h"

namespace game {

ENGINE_COMPONENT(AgeCheckDialog);

static constexpr char ENTRY[] = "AgeCheck_1", CONFIRM[] = "InputConfirm", RESULT[] = "RegistrationComplete";

void AgeCheckDialog::SetUp() {
  DialogScene::SetUp();
  const Ref<Node> canvas = Need("UICanvas");
  const Ref<Node> drums = canvas->Need("AgeCheck_1/window_011/DrumRoll");
  YearScroll = drums->Need<NumberScroll>("YearScroll/Parent");
  DayScroll = drums->Need<NumberScroll>("NumberScroll/Parent");
  const auto bind = [&](const std::string& path, void (*answer)()) {
    canvas->Need<UIOCommonButton>(path)->SetOnClick(answer);
  };
  bind("AgeCheck_1/window_011/buttonSet1/Btn_OK/button_036_normal", &DialogBehavior::OnClickOK);
  bind("AgeCheck_1/window_011/buttonSet1/Btn_Cancel/button_038_normal", &DialogBehavior::OnClickCancel);
  bind("InputConfirm/window_011/Btn_OK/button_036_normal", &DialogBehavior::OnClickOK);
  bind("InputConfirm/window_011/Btn_Cancel/button_038_normal", &DialogBehavior::OnClickCancel);
  bind("RegistrationComplete/window_011/Btn_OK/button_036_normal", &DialogBehavior::OnClickOK);
}

Step AgeCheckDialog::Drive() {
  ResultYear = ResultMon = 0;
  m_Veil->Play("In", 0);
  while (ResultYear == 0) {
    co_await Ask(ENTRY, PRESS_STATE::CANCEL);
    if (LastPressState == PRESS_STATE::CANCEL) break;
    const int year = YearScroll->initVal + YearScroll->Num + 1;
    const int month = DayScroll->initVal + DayScroll->Num;
    Show(CONFIRM, year, month);
    co_await Ask(CONFIRM, PRESS_STATE::CANCEL);
    if (LastPressState == PRESS_STATE::CANCEL) continue;
    ResultYear = year;
    ResultMon = month;
    Show(RESULT, year, month);
    co_await Ask(RESULT, PRESS_STATE::DECISION);
  }
  m_Veil->Play("Out", 0);
}

// The drums rest on a number from the moment on in which the player has answered.
Step AgeCheckDialog::Ask(std::string panel, PRESS_STATE EscapeState) {
  const Ref<Node> window = Need("UICanvas/" + panel + "/window_011");
  window->Parent()->SetActive(true);
  const DialogBehavior dialog{Need<Image>("UICanvas/Background"),
                              window->Need<CanvasGroup>(""),
                              window->Need<Animator>(""),
                              nullptr,
                              "",
                              nullptr};
  co_await dialog.Processing(EscapeState);
  YearScroll->SetOkButton();
  DayScroll->SetOkButton();
}

void AgeCheckDialog::Show(const std::string& panel, int year, int month) {
  const Ref<Node> birth = Need("UICanvas/" + panel + "/window_011/Birth");
  birth->Need<Label>("txt_YearNum")->SetText(std::to_string(year));
  birth->Need<Label>("txt_MonthNum")->SetText(std::to_string(month));
}

}  // namespace game
