#include "game/title/TutorialOutlineScene.h"

#include "engine/render/Camera.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/assets/Sound.h"
#include "game/assets/SvrAssetManager.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/ui/UIHelper.h"
#include "game/ui/UIOCommonButton.h"
#include "game/util/Objects.h"
#include "game/util/ScreenPoints.h"

namespace game {

void TutorialOutlineScene::SetUp() {
  m_SvrAssetMgr = std::make_shared<SvrAssetManager>();
  const Ref<Camera> camera = Need<Camera>("Camera/UICamera");
  camera->SetDepth(camera->Depth() + Util::LargestCameraDepth());
  m_UICanvasGroup = Need<CanvasGroup>("UICanvas");
  m_UICanvasGroup->SetAlpha(0);

  const MUtility& texts = MasterData::Texts();
  const Ref<Node> outline = Need("UICanvas/TutorialOutline");
  LoadAddressableTexture(m_SvrAssetMgr, outline->Need<RawImage>("bg_still/still"), texts.outline3());
  outline->Need<Label>("Outline/txt_title")->SetText(texts.outline1());
  outline->Need<Label>("Outline/txt_outline")->SetText(ReplaceAll(texts.outline2(), "|", "\n"));
  outline->Need<UIOCommonButton>("Btn_OK")->SetOnClick([this] { m_IsDone = true; });
}

Step TutorialOutlineScene::Drive() {
  constexpr float FADE_SPEED = 3;
  co_await Seconds(0.4);
  co_await UIHelper::CanvasGroupFadeIn(m_UICanvasGroup, FADE_SPEED);
  while (!m_IsDone && !Util::IsPressEscape()) co_await NextFrame();
  Sound::instance_->PlaySe(Sound::Se::CHOICE);
  co_await UIHelper::CanvasGroupFadeOut(m_UICanvasGroup, FADE_SPEED);
}

void TutorialOutlineScene::Release() {
  SubScene::Release();
  m_SvrAssetMgr->Release();
}

ENGINE_COMPONENT(TutorialOutlineScene);

}  // namespace game
