/*
 * Asks once whether to drop the cached bundles, does so if the player agrees, tells the outcome
 * and requests the title either way. MainStep uncovers the screen if needed and runs
 * StepChacheClear, whose last call sets bReturnToTitle and so ends the loop. The answer is read
 * from LastPressState right after the question, since the message dialog later writes its own
 * answer there.
 */
#include "game/title/CacheClearDialog.h"

#include <filesystem>

#include "engine/assets/Assets.h"
#include "game/assets/Sound.h"
#include "game/frame/Root.h"
#include "game/frame/SceneBase.h"
#include "game/frame/ScreenParts.h"
#include "game/master/StrTable.h"
#include "game/ui/DialogBehavior.h"
#include "game/ui/NormalDialog.h"
#include "game/ui/UIHelper.h"
#include "game/ui/UIOCommonButton.h"
#include "game/util/Objects.h"

namespace game {

ENGINE_COMPONENT(CacheClearDialog);

void CacheClearDialog::SetUp() {
  BlurCamera = Need<Camera>("Camera/BlurCamera");
  DLGCamera = Need<Camera>("Camera/DLGCamera");
  Util::RaiseCameras({BlurCamera, Need<Camera>("Camera/UICamera"), DLGCamera});
  BackgroundImg = Need<Image>("UICanvas/Background");
  m_Dialog = Need<CanvasGroup>("DLGCanvas/CacheClear");
  m_Dialog->Need<UIOCommonButton>("Btn_OK/button_036_normal")->SetOnClick(&DialogBehavior::OnClickOK);
  m_Dialog->Need<UIOCommonButton>("Btn_Cancel/button_038_normal")->SetOnClick(&DialogBehavior::OnClickCancel);
}

void CacheClearDialog::InitDialog() {
  if (SceneBase::m_CurrentScene) DLGCamera->SetDepth(Util::LargestCameraDepth());
  BackgroundImg->SetColor(UIHelper::INIT_COLOR);
  BackgroundImg->GetNode()->SetActive(false);
}

Step CacheClearDialog::FadeIn() {
  return Root::Get()->FadeIn();
}
Step CacheClearDialog::FadeOut() {
  return Root::Get()->FadeOut();
}

Step CacheClearDialog::MainStep() {
  InitDialog();
  // The room often runs out while a scene is still covered.
  if (Root::Get()->IsFade()) co_await FadeIn();
  while (!bReturnToTitle) {
    PlaySe(Se::CATEGORY_OK);
    co_await StepChacheClear();
  }
  CheckNextScene();
  co_await NextFrame();
}

void CacheClearDialog::CheckNextScene() {
  // Scenes are compared by address, so RequestScene needs a lasting object such as Scene::TITLE,
  // not a temporary.
  if (m_RequestScene != &Scene::NONE) SceneBase::m_CurrentScene->RequestScene(*m_RequestScene);
}

bool CacheClearDialog::SetChacheList(const Util::Origin& caller) {
  std::error_code failure;
  // Opened only to see whether the folder can be read; with the error code a failure does not
  // throw here. It is reported, but the result depends on the list of bundles alone.
  const std::filesystem::directory_iterator folders(assets::CacheFolder(), failure);
  if (failure) Util::Err(failure.message(), caller);
  return !assets::CachedBundles().empty();
}

// What a screen behind has fetched since can be deleted, and is no sign of a failure.
std::string CacheClearDialog::Outcome() {
  // For an empty list all_of is true, which gives CACHE_CLEAR_TITLE. A single bundle that
  // ClearBundle cannot drop gives CACHE_CLEAR_LEFT.
  const bool isClean = std::ranges::all_of(assets::CachedBundles(), assets::ClearBundle);
  return isClean ? STR_TABLE::CACHE_CLEAR_TITLE() : STR_TABLE::CACHE_CLEAR_LEFT();
}

Step CacheClearDialog::StepChacheClear() {
  using TYPE = NormalDialogKinds::TYPE;
  const DialogBehavior question{BackgroundImg, m_Dialog, m_Dialog->Get<Animator>(),
                                nullptr,       "",       BlurCamera->Get<Blur>()};
  co_await question.Processing(PRESS_STATE::CANCEL);
  if (LastPressState == PRESS_STATE::DECISION) {
    std::string text = STR_TABLE::CACHE_CLEAR_NONE_TITLE();
    if (SetChacheList()) {
      co_await CacheClearAsset();
      co_await FadeIn();
      text = Outcome();
    }
    // A bar marks a line break in these texts: "a|b" is shown as two lines.
    co_await SetNormalDialog(TYPE::NORMAL, STR_TABLE::SYS_HEADING_CHECK(), ReplaceAll(text, "|", "\n"));
  }
  co_await TitleBackDialogStep();
}

Step CacheClearDialog::SetNormalDialog(NormalDialogKinds::TYPE type, std::string heading, std::string text) {
  Ref<NormalDialog> dialog = CreateSubScene<NormalDialog>();
  dialog->DialogType = type;
  dialog->Heading = heading;
  dialog->Content = text;
  dialog->isBlurActive = false;  // nothing but the ground lies behind
  LastPressState = PRESS_STATE::NONE;
  co_await dialog->Drive();
  // Copied before the release, after which the dialog is no longer to be read.
  LastPressState = dialog->LastPressState;
  ReleaseSubScene(dialog);
}

// Covers the screen while the music fades.
Step CacheClearDialog::TitleBackDialogStep() {
  Root* root = Root::Get();
  Sound* sound = Sound::Get();
  root->HideDownloadWindow();
  root->SetConnectingEffect(false);
  sound->PlaySe(Sound::Se::OPEN);
  // Read before any fade starts, as it decides what to start and what to wait for. With music on
  // an open screen, the fade runs beside it and the music is awaited; in silence the fade itself
  // is awaited.
  const bool isCovered = root->IsFade();
  if (isCovered || sound->IsPlayingBgm()) {
    if (!isCovered) StartRoutine(root->TitleFadeOut());
    co_await sound->FadeOutBgm(Sound::FADEOUT_BGM);
  } else {
    co_await root->TitleFadeOut();
  }
  bReturnToTitle = true;
  RequestScene(Scene::TITLE);
}

}  // namespace game
