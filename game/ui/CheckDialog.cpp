/*
 * Runs a yes/no dialog whose yes button is unlocked by a tick box. Drive writes the texts, opens
 * the window and polls each frame until Result leaves NONE, then closes. A refused press on yes
 * only sets a flag, so that the explanation, with its own waits, runs inside Drive.
 */
#include "game/ui/CheckDialog.h"

#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/ui/Caption.h"
#include "game/ui/UIOCommonButton.h"
#include "game/ui/UIOCommonSwitchButton.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(CheckDialog);

void CheckDialog::SetUp() {
  DialogScene::SetUp();
  const Ref<Node> window = Need("UICanvas/CheckDialog/window_001");
  FadeAnimator = window->Need<Animator>("");
  HeadingTxt = window->Need<Label>("label/txt_Title");
  ContentTxt = window->Need<Label>("txt_Info");
  CheckTxt = window->Need<Label>("CheckBox/txt_Check");
  OKButton = BindButton(window, "Btn_OK_1/button_037_normal", Result, RESULT::OK);
  CancelButton = BindButton(window, "Btn_Cancel/button_038_normal", Result, RESULT::CANCEL);
  CheckButton = window->Need<UIOCommonSwitchButton>("CheckBox/txt_Check/Btn_Check/check_002_on");

  OKButton->SetOnDisableClick([this] {
    PlaySe(Se::DISABLE);
    // Without an explanation text the refused press only makes a sound.
    m_IsAskedWhy = !DisableDialogText.texts.empty();
  });
  CheckButton->SetOnClick([this] { OnCheck(); });
  // The box, isCheckOn and the disabled yes must start out alike, as OnCheck only flips from here.
  CheckButton->setSwitchFlag(false, false);
  OKButton->SetDisable(true);
}

void CheckDialog::OnCheck() {
  PlaySe(Se::CURSOR);
  isCheckOn = !isCheckOn;
  OKButton->SetDisable(!isCheckOn);
}

// Runs once as Drive starts, so the public strings must be filled by then.
void CheckDialog::WriteTexts() {
  const MUtility& texts = MasterData::Texts();
  const auto textOr = [](const std::string& text, const std::string& usual) {
    return text.empty() ? usual : text;
  };
  OKButton->Get<Caption>()->SetText(textOr(OKButtonStr, texts.common_ok()));
  CancelButton->Get<Caption>()->SetText(textOr(CancelButtonStr, texts.common_cancel()));
  CheckTxt->SetText(textOr(CheckTextStr, texts.common_confirmation()));
  HeadingTxt->SetText(Heading);
  ContentTxt->SetText(Content);
  // Comes after the texts, because it measures the content.
  MakeRoom(*FadeAnimator->GetNode(), *ContentTxt);
}

Step CheckDialog::Drive() {
  WriteTexts();
  PlaySe(Se::MENU);
  co_await Open(FadeAnimator);
  while (Result == RESULT::NONE) {
    if (Util::IsPressEscape()) {
      Result = RESULT::CANCEL;
    } else if (m_IsAskedWhy) {
      co_await Explain();
    } else {
      co_await NextFrame();
    }
  }
  PlaySe(Result == RESULT::OK ? Se::DECISION : Se::CLOSE);
  co_await Close(FadeAnimator);
}

Step CheckDialog::Explain() {
  co_await Close(FadeAnimator);
  co_await SimpleDialogStep(DisableDialogText);
  PlaySe(Se::MENU);
  co_await Open(FadeAnimator);
  // Cleared last, so that refused presses during the explanation do not ask for it again.
  m_IsAskedWhy = false;
}

}  // namespace game
