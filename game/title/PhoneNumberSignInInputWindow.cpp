/*
 * Shows a window with a text field and hands what was typed to OnConfirm, or calls OnCancel. The
 * buttons merely store a state in LastPressState; Drive polls it once a frame, runs the matching
 * callback and then closes the window. The owner fills in the texts, the type and the callbacks
 * before Drive.
 */
#include "game/title/PhoneNumberSignInInputWindow.h"

#include "game/frame/ScreenParts.h"
#include "game/ui/UIOCommonButton.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(PhoneNumberSignInInputWindow);

static constexpr int LONGEST_ENTRY = 20;

void PhoneNumberSignInInputWindow::SetUp() {
  DialogScene::SetUp();
  m_Dialog = Need<Animator>("UICanvas/dialog");
  m_Field = Need<InputField>("UICanvas/dialog/InputField");
  m_Field->SetLimit(LONGEST_ENTRY);
  // Yields 0 for anything but digits and the plus sign, which a country code such as +886 needs.
  m_Field->SetFilter([](const std::string&, int, char32_t sign) -> char32_t {
    return (sign >= '0' && sign <= '9') || sign == '+' ? sign : 0;
  });
  Bind("One_Btn/Btn_OK/button_036_normal", PRESS_STATE::DECISION);
  Bind("Two_Btn/Btn_OK/button_036_normal", PRESS_STATE::DECISION);
  Bind("Two_Btn/Btn_Cancel/button_038_normal", PRESS_STATE::CANCEL);
}

void PhoneNumberSignInInputWindow::Bind(const char* path, PRESS_STATE state) {
  m_Dialog->GetNode()->Need<UIOCommonButton>(path)->SetOnClick([this, state] { LastPressState = state; });
}

Step PhoneNumberSignInInputWindow::Drive() {
  const Ref<Node> window = m_Dialog->GetNode();
  const Ref<Label> text = window->Need<Label>("txt_Info");
  window->Need<Label>("label/txt_Title")->SetText(Heading);
  text->SetText(Content);
  window->Need<Label>("InputField/View/Placeholder")->SetText(Placeholder);
  MakeRoom(*window, *text);
  window->Need("One_Btn")->SetActive(DialogType == TYPE::NORMAL);
  window->Need("Two_Btn")->SetActive(DialogType == TYPE::CHECK);
  m_BlurCamera->GetNode()->SetActive(isBlurActive);
  // Reset before the window opens, so a tap during the opening animation still counts.
  LastPressState = PRESS_STATE::NONE;
  PlaySe(Se::MENU);
  co_await Open(m_Dialog);

  while (LastPressState == PRESS_STATE::NONE) {
    if (Util::IsPressEscape()) {
      // Escape cancels only where a cancel button is shown; otherwise it confirms, like the single
      // OK button.
      LastPressState = DialogType == TYPE::CHECK ? PRESS_STATE::CANCEL : PRESS_STATE::DECISION;
    } else {
      co_await NextFrame();
    }
  }
  if (LastPressState == PRESS_STATE::CANCEL) {
    PlaySe(Se::CLOSE);
    OnCancel();
  } else {
    PlaySe(Se::DECISION);
    OnConfirm(m_Field->Text());
  }
  co_await Close(m_Dialog);
}

}  // namespace game
