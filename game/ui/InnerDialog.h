// Runs a dialog of a screen's own template that has the usual buttons: "Btn_OK/button_036_normal" and, if it
// asks something, "Btn_Cancel/button_038_normal". The back key means no, or OK where that is all there is.
#pragma once

#include "game/ui/DialogBehavior.h"
#include "game/ui/UIOCommonButton.h"

namespace game {

// True for OK.
inline engine::StepOf<bool> RunInnerDialog(engine::Ref<engine::Image> background,
                                           engine::Ref<engine::Node> dialog,
                                           engine::Ref<engine::Blur> blur = nullptr) {
  dialog->Need<UIOCommonButton>("Btn_OK/button_036_normal")->SetOnClick(&DialogBehavior::OnClickOK);
  const auto cancel = dialog->Find<UIOCommonButton>("Btn_Cancel/button_038_normal");
  if (cancel) cancel->SetOnClick(&DialogBehavior::OnClickCancel);
  const DialogBehavior behavior{.BackgroundImg = background,
                                .DialogCGrp = dialog->Get<engine::CanvasGroup>(),
                                .FadeAnim = dialog->Get<engine::Animator>(),
                                .BackBlur = blur};
  co_await behavior.Processing(cancel ? PRESS_STATE::CANCEL : PRESS_STATE::DECISION);
  co_return SubScene::LastPressState == PRESS_STATE::DECISION;
}

}  // namespace game
