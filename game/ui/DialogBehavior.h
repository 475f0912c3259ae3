// Runs a dialog that lies inside a screen's own template, from its opening to its answer.
//
//   m_OK->SetOnClick(&DialogBehavior::OnClickOK);
//   m_Cancel->SetOnClick(&DialogBehavior::OnClickCancel);
//   co_await DialogBehavior{m_Ground, m_Group, m_Anim}.Processing(PRESS_STATE::CANCEL);
//   if (SubScene::LastPressState == PRESS_STATE::DECISION) ...
//
// There is one answer for the whole game, so only one such dialog can wait at a time.
#pragma once

#include <string>

#include "engine/animation/Animator.h"
#include "engine/render/Camera.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/frame/SubScene.h"

namespace game {

struct DialogBehavior {
  engine::Ref<engine::Image> BackgroundImg;  // invisible; keeps touches from what lies behind
  engine::Ref<engine::CanvasGroup> DialogCGrp;
  engine::Ref<engine::Animator> FadeAnim;  // with the states "In" and "Out"
  engine::Ref<engine::Label> InfoTxt;      // may be missing, like the blur
  std::string ContentText;
  engine::Ref<engine::Blur> BackBlur;

  engine::Step Processing(PRESS_STATE EscapeState) const;  // what the back key answers

  static void OnClickOK() { SubScene::LastPressState = PRESS_STATE::DECISION; }
  static void OnClickClose() { OnClickOK(); }
  static void OnClickCancel() { SubScene::LastPressState = PRESS_STATE::CANCEL; }
  static void Reset() { SubScene::LastPressState = PRESS_STATE::NONE; }
};

}  // namespace game
