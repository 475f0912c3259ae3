// The button of every screen. Its parts, each of which may be missing: "Button/Normal", "Button/Press",
// "Button/Disable", and an animator on its own node with the states "Normal" and "Pressed".
//
//   m_OK->SetOnClick([this] { m_Command = Command::OK; });
//   m_Plus->SetOnKeepHold([this] { Add(1); });  // at once, after half a second, then ten a second
//   m_Icon->SetOnClick(...).SetOnHold(...).SetDragDistance(true, 20);  // in a list
//
// It makes no sound: screens play theirs in their callbacks. Any widget with these parts becomes one by
// <UIOCommonButton/> in its `use`.
#pragma once

#include "game/ui/PressControl.h"

namespace engine {
class Animator;
}

namespace game {

class UIOCommonButton : public PressControl {
 public:
  static constexpr const char* NORMAL_ANIM = "Normal";
  static constexpr const char* PRESS_ANIM = "Pressed";

  SimpleFunc OnDisableClick;
  bool m_IsKeepHoldMode = false;  // repeats while it is held, and never clicks
  float m_KeepHoldFirstSec = 0.5f;
  float m_KeepHoldKeepSec = 0.1f;
  bool m_IsDisable = false;  // looks unusable, but still tells why: a click goes to OnDisableClick

  UIOCommonButton& SetOnClick(SimpleFunc onClick);  // the first three end the repeating
  UIOCommonButton& SetOnDisableClick(SimpleFunc onDisableClick);
  UIOCommonButton& SetOnHold(SimpleFunc onHold, bool isTapOrHold = true, float sec = 1);
  // Puts a press under way back before its first delay: lists bind it only when a row gets another item.
  UIOCommonButton& SetOnKeepHold(SimpleFunc onHold, float firstSec = 0.5f, float keepSec = 0.1f);
  UIOCommonButton& SetDragDistance(bool isDragDistance, float distance = 20);
  UIOCommonButton& SetParentEventTrigger(engine::EventTrigger* trigger);

  void SetActive(bool isActive);  // off, it is dead to the finger
  bool interactable() const { return m_IsActive; }
  void SetInteractable(bool isActive) { SetActive(isActive); }
  void SetDisable(bool isDisable);
  bool IsNormalBottunActive() const { return !m_IsDisable && m_IsActive; }
  void OnReset();  // ends a hold at once; the pictures stay until the finger lifts

  engine::Ref<engine::Node> GetNormalObj() { return Prepare(), m_NormalObj; }
  engine::Ref<engine::Node> GetPressObj() { return Prepare(), m_PressObj; }
  engine::Ref<engine::Node> GetDisableObj() { return Prepare(), m_DisableObj; }

 protected:
  void Bind() override;
  void ShowPressed(bool isPressed) override;
  bool IsUsable() const override { return m_IsActive; }
  void Begin() override;
  void Click() override;
  void Hold() override;

 private:
  void SetActiveObject();
  void SetFlags(bool isPressed);

  engine::Ref<engine::Animator> m_PressedAnim;
  engine::Ref<engine::Node> m_NormalObj, m_PressObj, m_DisableObj;
  bool m_IsKeepHold = false;  // past the first delay
};

}  // namespace game
