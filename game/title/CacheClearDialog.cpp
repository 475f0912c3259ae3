#include "game/title/CacheClearDialog.h"

#include "engine/assets/Assets.h"
#include "game/assets/Sound.h"
#include "game/frame/Root.h"
#include "game/master/StrTable.h"
#include "game/ui/DialogBehavior.h"
#include "game/ui/NormalDialog.h"
#include "game/ui/UIOCommonButton.h"
#include "game/util/Objects.h"

namespace game {

ENGINE_COMPONENT(CacheClearDialog);

void CacheClearDialog::SetUp() {
  const float front = Util::LargestCameraDepth();
  for (const char* name : {"Camera/BlurCamera", "Camera/UICamera", "Camera/DLGCamera"}) {
    const Ref<Camera> camera = Need<Camera>(name);
    camera->SetDepth(camera->Depth() + front);
  }
  BackgroundImg = Need<Image>("UICanvas/Background");
  m_Blur = Need<Blur>("Camera/BlurCamera");
  m_Dialog = Need<CanvasGroup>("DLGCanvas/CacheClear");
  m_Dialog->Need<UIOCommonButton>("Btn_OK/button_036_normal")->SetOnClick(&DialogBehavior::OnClickOK);
  m_Dialog->Need<UIOCommonButton>("Btn_Cancel/button_038_normal")->SetOnClick(&DialogBehavior::OnClickCancel);
}

Step CacheClearDialog::Drive() {
  // The room often runs out while a scene is still covered.
  if (Root::Get()->IsFade()) co_await Root::Get()->FadeIn();
  co_await StepChacheClear();
  co_await TitleBackDialogStep();
  GotoTitle();
  co_await NextFrame();
}

Step CacheClearDialog::StepChacheClear() {
  const DialogBehavior question{BackgroundImg, m_Dialog, m_Dialog->Get<Animator>(), nullptr, "", m_Blur};
  co_await question.Processing(PRESS_STATE::CANCEL);
  if (LastPressState == PRESS_STATE::CANCEL) co_return;
  if (assets::CachedBundles().empty()) {
    co_await Tell(STR_TABLE::CACHE_CLEAR_NONE_TITLE());
    co_return;
  }
  co_await CacheClearAsset();
  co_await Root::Get()->FadeIn();
  co_await Tell(STR_TABLE::CACHE_CLEAR_TITLE());
}

Step CacheClearDialog::Tell(std::string text) {
  Ref<NormalDialog> dialog = CreateSubScene<NormalDialog>();
  dialog->Heading = STR_TABLE::SYS_HEADING_CHECK();
  dialog->Content = ReplaceAll(text, "|", "\n");
  dialog->isBlurActive = false;  // nothing but the ground lies behind
  co_await dialog->Drive();
  ReleaseSubScene(dialog);
}

// Covers the screen while the music fades.
Step CacheClearDialog::TitleBackDialogStep() {
  Root* root = Root::Get();
  root->HideDownloadWindow();
  root->SetConnectingEffect(false);
  Sound::Get()->PlaySe(Sound::Se::OPEN);
  if (!root->IsFade()) StartRoutine(root->TitleFadeOut());
  co_await Sound::Get()->FadeOutBgm(Sound::FADEOUT_BGM);
}

}  // namespace game
