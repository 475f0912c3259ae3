// What the game's buttons have in common: a press that ends in a click or in a hold, and the list behind
// them, which goes on scrolling under a finger that began on a button.
#pragma once

#include "engine/ui/Controls.h"
#include "engine/ui/ScrollArea.h"
#include "game/util/Callbacks.h"

namespace game {

class PressControl : public engine::Component, public engine::PointerReceiver {
 public:
  SimpleFunc OnClick;
  SimpleFunc OnHold;
  engine::Ref<engine::EventTrigger> m_ParentEventTrigger;  // hears of every event as well
  engine::Ref<engine::ScrollArea> m_ScrollRect;            // goes on with drags; the nearest one above
  float m_HoldSec = 1;
  bool m_IsTapOrHold = true;  // a hold uses the press up; else it repeats each frame and a click may follow
  bool m_IsDragDistance = false;  // whether a finger that travels farther than this ends the press
  float m_DragDistance = 20;      // in design units

  // The press under way.
  bool m_IsPress = false;
  bool m_IsEnter = false;   // the finger is over the button
  bool m_IsProced = false;  // it has had its click or its hold
  float m_PressSec = 0;     // held so far
  bool m_IsActive = true;   // takes presses at all

  void SetScrollRect(engine::ScrollArea* scrollRect);

  void OnCreated() override { Prepare(); }
  void OnDeactivated() override;
  void OnUpdate() override;
  bool Takes(engine::PointerKind kind) const override;
  void OnPointer(engine::PointerKind kind, engine::PointerEvent& event) override;

 protected:
  // Binds the parts. Screens set up buttons that have never been shown, so every call that needs them begins
  // with this.
  void Prepare();
  virtual void Bind() = 0;

  virtual void ShowPressed(bool isPressed) = 0;
  virtual bool IsUsable() const = 0;  // a finger that lifts over it makes a click
  virtual void Begin() {}
  virtual void Click() = 0;
  virtual void Hold();
  void EndPress();

  static void Run(SimpleFunc function) { function(); }  // a copy, since it may be replaced while it runs

 private:
  void Drag(engine::PointerEvent& event);
  bool m_IsPrepared = false;
};

}  // namespace game
