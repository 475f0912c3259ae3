/*
 * Gives the screens beside the footer their shared slide steps, while subclasses supply the motion
 * in SlideIn_ and SlideOut_. A flag marks the end of each, set even when isCross is off and
 * nothing slides.
 */
#include "game/frame/ParallelScene.h"

#include "game/frame/Common.h"

namespace game {

void ParallelScene::SetInterface(Ref<IF_SceneSelect> if_Select, Common* common, float depth) {
  m_IF_Select = std::move(if_Select);
  m_Common = common;
  m_CameraDepth = depth;
}

void ParallelScene::SetSelectPracticeCardSlot_(int card_slot, bool isAssist) {
  selectPracticeCardSlot_ = card_slot;
  isAssistCard = isAssist;
}

void ParallelScene::ButtonDriveSet(const SimpleFunc& func) const {
  if (isButtonActive) func();
}

Step ParallelScene::SlideIn() {
  if (isCross) co_await SlideIn_();
  m_IsSlideIn = true;
}

Step ParallelScene::SlideOut(Ref<ParallelScene> Scene) {
  // The next screen can hold this one in place until its Wait_ ends.
  if (Scene) co_await Scene->Wait_();
  if (isCross) co_await SlideOut_();
  m_IsSlideOut = true;
}

Step ParallelScene::WaitRemove() {
  co_await NextFrame();
}

Step ParallelScene::StartDrive() {
  co_return;
}

}  // namespace game
