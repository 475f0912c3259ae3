// A button that stays on or off, as check boxes and filters do. Its parts, each of which may be missing:
// "Button/OnNormal", "Button/OnPress", "Button/OffNormal", "Button/OffPress", and an animator on its own node
// with the states "OnNormal" and "OnPressed".
#pragma once

#include "game/ui/PressControl.h"

namespace engine {
class Animator;
}

namespace game {

class UIOCommonSwitchButton : public PressControl {
 public:
  static constexpr const char* NORMAL_ANIM = "OnNormal";
  static constexpr const char* PRESS_ANIM = "OnPressed";

  bool isOnOffFlag = true;
  bool m_IsInteractable = true;

  UIOCommonSwitchButton& SetOnClick(SimpleFunc onClick);  // hears of a click before the state changes
  UIOCommonSwitchButton& SetOnHold(SimpleFunc onHold, bool isTapOrHold = true, float sec = 1);
  UIOCommonSwitchButton& SetDragDistance(bool isDragDistance, float distance = 20);
  UIOCommonSwitchButton& SetParentEventTrigger(engine::EventTrigger* trigger);

  bool interactable() const { return m_IsInteractable; }
  void SetInteractable(bool isInteractable);
  void SetActive(bool isActive);
  bool IsActive() const { return m_IsInteractable && m_IsActive; }

  // Called by a click handler, it has the last word over the click. `isScrollView` leaves a press under way
  // alone: for rows that are drawn anew.
  void setSwitchFlag(bool isOn, bool isScrollView);

 protected:
  void Bind() override;
  void ShowPressed(bool isPressed) override;
  bool IsUsable() const override { return IsActive(); }
  void Click() override;

 private:
  engine::Ref<engine::Animator> m_PressedAnim;
  engine::Ref<engine::Node> m_NormalObj, m_PressObj, m_OffNormalObj, m_OffPressObj;
};

}  // namespace game
