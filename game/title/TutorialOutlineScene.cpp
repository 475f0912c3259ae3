/*
 * Shows one page of the tutorial, a picture with a title and an outline, and ends when the player
 * confirms. SetUp finds the parts, and Drive fills them, fades them in, waits and fades them out.
 */
#include "game/title/TutorialOutlineScene.h"

#include "engine/render/Camera.h"
#include "game/assets/SvrAssetManager.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/ui/UIHelper.h"
#include "game/ui/UIOCommonButton.h"
#include "game/util/Objects.h"
#include "game/util/ScreenPoints.h"

namespace game {

void TutorialOutlineScene::SetUp() {
  m_SvrAssetMgr = std::make_shared<SvrAssetManager>();
  Util::RaiseCameras({Need<Camera>("Camera/UICamera")});
  m_UICanvasGroup = Need<CanvasGroup>("UICanvas");
  // Clear from the start, so nothing is seen before MainStep fades it in.
  m_UICanvasGroup->SetAlpha(0);
  const Ref<Node> outline = Need("UICanvas/TutorialOutline");
  m_StillImage = outline->Need<RawImage>("bg_still/still");
  m_TextTitle = outline->Need<Label>("Outline/txt_title");
  m_TextOutline = outline->Need<Label>("Outline/txt_outline");
  m_OKButton = outline->Need<UIOCommonButton>("Btn_OK/button_036_normal");
}

void TutorialOutlineScene::InitMain() {
  m_MainExec = MainExec::NONE;
  const MUtility& texts = MasterData::Texts();
  LoadAddressableTexture(m_SvrAssetMgr, m_StillImage, texts.outline3());
  m_TextTitle->SetText(texts.outline1());
  // Bars in the text become line breaks, as "a|b" gives two lines.
  m_TextOutline->SetText(ReplaceAll(texts.outline2(), "|", "\n"));
  m_OKButton->SetOnClick([this] { m_MainExec = MainExec::OK; });
}

Step TutorialOutlineScene::Drive() {
  return MainStep();
}

Step TutorialOutlineScene::MainStep() {
  constexpr float FADE_SPEED = 3;
  InitMain();
  co_await Seconds(0.4);
  co_await UIHelper::CanvasGroupFadeIn(m_UICanvasGroup, FADE_SPEED);
  while (m_MainExec != MainExec::OK) {
    co_await NextFrame();
    // Escape does the same as the button.
    if (Util::IsPressEscape()) m_MainExec = MainExec::OK;
  }
  PlaySe(Se::CHOICE);
  co_await UIHelper::CanvasGroupFadeOut(m_UICanvasGroup, FADE_SPEED);
}

void TutorialOutlineScene::Release() {
  SubScene::Release();
  // The scene has its own asset manager, through which the picture was loaded, and so must release
  // it itself.
  m_SvrAssetMgr->Release();
}

ENGINE_COMPONENT(TutorialOutlineScene);

}  // namespace game
