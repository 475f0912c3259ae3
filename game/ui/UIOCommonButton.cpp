/*
 * Adds a disabled state, repeating while held, and pictures to PressControl, whose hooks it
 * overrides. The setters store handlers and modes and return the button for chaining. Begin, Click
 * and Hold then choose what runs for a press, while SetActiveObject picks the resting pictures and
 * ShowPressed swaps them during a press.
 */
#include "game/ui/UIOCommonButton.h"

#include "engine/animation/Animator.h"

namespace game {

ENGINE_COMPONENT(UIOCommonButton);

void UIOCommonButton::Bind() {
  m_PressedAnim = Get<Animator>();
  m_NormalObj = Find("Button/Normal");
  m_PressObj = Find("Button/Press");
  m_DisableObj = Find("Button/Disable");
  SetActiveObject();
  SetFlags(false);
}

UIOCommonButton& UIOCommonButton::SetOnClick(SimpleFunc onClick) {
  OnClick = std::move(onClick);
  // In a chain, SetOnKeepHold has to come after this, or the repeating is switched off again.
  m_IsKeepHoldMode = m_IsKeepHold = false;
  return *this;
}

UIOCommonButton& UIOCommonButton::SetOnDisableClick(SimpleFunc onDisableClick) {
  OnDisableClick = std::move(onDisableClick);
  m_IsKeepHoldMode = m_IsKeepHold = false;
  return *this;
}

UIOCommonButton& UIOCommonButton::SetOnHold(SimpleFunc onHold, bool isTapOrHold, float sec) {
  OnHold = std::move(onHold);
  m_IsTapOrHold = isTapOrHold;
  m_HoldSec = sec;
  m_IsKeepHoldMode = m_IsKeepHold = false;
  return *this;
}

UIOCommonButton& UIOCommonButton::SetOnKeepHold(SimpleFunc onHold, float firstSec, float keepSec) {
  OnHold = std::move(onHold);
  m_IsKeepHoldMode = true;
  m_IsKeepHold = false;
  m_KeepHoldFirstSec = firstSec;
  m_KeepHoldKeepSec = keepSec;
  return *this;
}

UIOCommonButton& UIOCommonButton::SetDragDistance(bool isDragDistance, float distance) {
  m_IsDragDistance = isDragDistance;
  m_DragDistance = distance;
  return *this;
}

UIOCommonButton& UIOCommonButton::SetParentEventTrigger(EventTrigger* trigger) {
  m_ParentEventTrigger = trigger;
  return *this;
}

void UIOCommonButton::SetActive(bool isActive) {
  Prepare();
  m_IsActive = isActive;
  SetActiveObject();
}

void UIOCommonButton::SetDisable(bool isDisable) {
  Prepare();
  // Who holds a counter's button until the end has not asked for more.
  if (isDisable && !m_IsDisable && (m_IsKeepHoldMode || !m_IsTapOrHold)) OnReset();
  m_IsDisable = isDisable;
  SetActiveObject();
}

void UIOCommonButton::OnReset() {
  m_IsPress = m_IsEnter = false;
  SetFlags(false);
}

void UIOCommonButton::SetActiveObject() {
  // Without a Disable picture the normal one stays, so that something still shows.
  const bool isUsable = IsNormalBottunActive() || !m_DisableObj;
  if (m_NormalObj) m_NormalObj->SetActive(isUsable);
  if (m_PressObj) m_PressObj->SetActive(false);
  if (m_DisableObj) m_DisableObj->SetActive(!isUsable);
}

void UIOCommonButton::SetFlags(bool isPressed) {
  if (!m_PressedAnim) return;
  // Clears the old flag first, so the two are not set together.
  m_PressedAnim->SetFlag(isPressed ? NORMAL_ANIM : PRESS_ANIM, false);
  m_PressedAnim->SetFlag(isPressed ? PRESS_ANIM : NORMAL_ANIM, true);
}

void UIOCommonButton::ShowPressed(bool isPressed) {
  if ((IsNormalBottunActive() || !m_DisableObj) && m_NormalObj && m_PressObj) {
    m_PressObj->SetActive(isPressed);
    m_NormalObj->SetActive(!isPressed);
  }
  // The release gets through even if the button was switched off during the press, or the animator
  // would keep the pressed flag.
  if (m_IsActive || !isPressed) SetFlags(isPressed);
}

void UIOCommonButton::Begin() {
  if (m_IsKeepHoldMode) Run(OnHold);
  m_IsKeepHold = false;
}

void UIOCommonButton::Click() {
  // With m_IsTapOrHold, a press that has already had its action gives no click as well.
  if (!m_IsPress || !m_IsActive || m_IsKeepHoldMode || (m_IsTapOrHold && m_IsProced)) return;
  m_IsProced = true;
  Run(m_IsDisable ? OnDisableClick : OnClick);
}

void UIOCommonButton::Hold() {
  if (!m_IsKeepHoldMode) return PressControl::Hold();
  // A press time of 0.35 seconds against a delay of 0.1 gives one run, not three, since the time
  // then starts over at 0.
  if (m_PressSec < (m_IsKeepHold ? m_KeepHoldKeepSec : m_KeepHoldFirstSec)) return;
  // Set before the run, so a handler that binds anew with SetOnKeepHold gets its first delay.
  m_IsKeepHold = true;
  m_PressSec = 0;
  Run(OnHold);
}

}  // namespace game
