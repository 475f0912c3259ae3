/*
 * Holds an on or off state and shows it with one of two pairs of pictures. A click runs the
 * handler first and then turns isOnOffFlag round, unless the handler ended the press through
 * setSwitchFlag. ShowPressed draws from the flag and from whether the switch can be used, so the
 * setters that change these either call it or end the press.
 */
#include "game/ui/UIOCommonSwitchButton.h"

#include "engine/animation/Animator.h"

namespace game {
namespace {

// Of the two pictures of a state at most one shows; a state with a single picture keeps it as it is.
void ShowOne(const Ref<Node>& normal, const Ref<Node>& press, bool isShown, bool isPressed) {
  if (!normal || !press) return;
  normal->SetActive(isShown && !isPressed);
  press->SetActive(isShown && isPressed);
}

}  // namespace

ENGINE_COMPONENT(UIOCommonSwitchButton);

void UIOCommonSwitchButton::Bind() {
  m_PressedAnim = Get<Animator>();
  m_NormalObj = Find("Button/OnNormal");
  m_PressObj = Find("Button/OnPress");
  m_OffNormalObj = Find("Button/OffNormal");
  m_OffPressObj = Find("Button/OffPress");
  ShowPressed(false);
}

UIOCommonSwitchButton& UIOCommonSwitchButton::SetOnClick(SimpleFunc onClick) {
  OnClick = std::move(onClick);
  return *this;
}

UIOCommonSwitchButton& UIOCommonSwitchButton::SetOnHold(SimpleFunc onHold, bool isTapOrHold, float sec) {
  OnHold = std::move(onHold);
  m_IsTapOrHold = isTapOrHold;
  m_HoldSec = sec;
  return *this;
}

UIOCommonSwitchButton& UIOCommonSwitchButton::SetDragDistance(bool isDragDistance, float distance) {
  m_IsDragDistance = isDragDistance;
  m_DragDistance = distance;
  return *this;
}

UIOCommonSwitchButton& UIOCommonSwitchButton::SetParentEventTrigger(EventTrigger* trigger) {
  m_ParentEventTrigger = trigger;
  return *this;
}

void UIOCommonSwitchButton::SetInteractable(bool isInteractable) {
  Prepare();
  m_IsInteractable = isInteractable;
  ShowPressed(false);
}

void UIOCommonSwitchButton::SetActive(bool isActive) {
  Prepare();
  m_IsActive = isActive;
  ShowPressed(false);
}

void UIOCommonSwitchButton::setSwitchFlag(bool isOn, bool isScrollView) {
  Prepare();
  isOnOffFlag = isOn;
  // The press goes on, so a click handler that passes true for isScrollView still gets the flag
  // turned round afterwards: on becomes off.
  if (isScrollView) return ShowPressed(m_IsPress && m_IsEnter);
  // Click looks at m_IsPress again after its handler, and then leaves the flag as it was set here.
  EndPress();
}

// A switch that cannot be used still shows how it stands.
void UIOCommonSwitchButton::ShowPressed(bool isPressed) {
  // A switch that cannot be used does not look pressed.
  isPressed = isPressed && IsActive();
  ShowOne(m_NormalObj, m_PressObj, isOnOffFlag, isPressed);
  // Gets the opposite condition, so the two pairs do not show together.
  ShowOne(m_OffNormalObj, m_OffPressObj, !isOnOffFlag, isPressed);
  if (!m_PressedAnim) return;
  m_PressedAnim->SetFlag(isPressed ? NORMAL_ANIM : PRESS_ANIM, false);
  m_PressedAnim->SetFlag(isPressed ? PRESS_ANIM : NORMAL_ANIM, true);
}

void UIOCommonSwitchButton::Click() {
  if (!m_IsPress) return;
  if (IsActive() && OnClick && !(m_IsTapOrHold && m_IsProced)) {
    m_IsProced = true;
    Run(OnClick);
    if (!m_IsPress) return;
  }
  // The pictures follow at the next ShowPressed.
  isOnOffFlag = !isOnOffFlag;
}

}  // namespace game
