// Buttons without looks of their own, for icons: a tap, and something else when the finger stays.
#pragma once

#include <vector>

#include "engine/ui/Controls.h"
#include "engine/ui/ScrollArea.h"
#include "game/util/Callbacks.h"

namespace game {

// For icons in lists: a finger that travels scrolls the list and no longer taps.
class ButtonHoldDC : public engine::Component, public engine::PointerReceiver {
 public:
  void SetOnClick(SimpleFunc onClick) { onClick_ = std::move(onClick); }
  // Once for a press, or in each frame from then on. A press that was held makes no click.
  void SetOnHold(SimpleFunc onHold, float sec, bool isOnce);
  void SetScrollRect(engine::ScrollArea* scrollRect) { ScrollRect_ = scrollRect; }
  void ResetPointerFunc();
  void OnReset() { isPress_ = false; }

  void OnDeactivated() override { OnReset(); }
  void OnUpdate() override;
  bool Takes(engine::PointerKind kind) const override;
  void OnPointer(engine::PointerKind kind, engine::PointerEvent& event) override;

 protected:
  static constexpr float TRAVEL = 20;  // in design units
  SimpleFunc onClick_, onHold_;
  float holdSec_ = 0;  // 0 holds never
  float pressSec_ = 0;
  bool isProced_ = false;
  bool isOnce_ = false;
  bool isPress_ = false;
  engine::Ref<engine::ScrollArea> ScrollRect_;
};

// The same for parts of something that slides: a trigger above hears of the press as well.
class ButtonHoldSlide : public ButtonHoldDC {
 public:
  ButtonHoldSlide() { holdSec_ = 1; }
  ButtonHoldSlide& SetOnClick(SimpleFunc onClick);
  ButtonHoldSlide& SetOnHold(SimpleFunc onHold, float sec, bool isOnce);
  ButtonHoldSlide& SetParentEventTrigger(engine::EventTrigger* trigger);
  ButtonHoldSlide& SetHoldSec(float sec);

  bool Takes(engine::PointerKind kind) const override;
  void OnPointer(engine::PointerKind kind, engine::PointerEvent& event) override;

 private:
  engine::Ref<engine::EventTrigger> m_ParentEventTrigger;
};

// Calls the same function for a tap and, while it is held, after each of several times; the last one repeats.
class ButtonHold : public engine::Component, public engine::PointerReceiver {
 public:
  void initCallBackTime();
  void AddTime(float sec) { callBackTime.push_back(sec); }
  void SetCallBack(SimpleFunc func, bool isOnce);
  void SetCallBack(SimpleFunc func, std::vector<float> times, bool isOnce);
  void OnReset() { isPressed_ = false; }

  void OnDeactivated() override { OnReset(); }
  void OnUpdate() override;
  bool Takes(engine::PointerKind kind) const override;
  void OnPointer(engine::PointerKind kind, engine::PointerEvent& event) override;

 private:
  float Threshold() const;

  bool isPressed_ = false;
  std::vector<float> callBackTime;  // none is one of a second
  float pressTime_ = 0;             // since the press, or since it was last called
  SimpleFunc callBack;
  bool isOnce_ = false;
  std::size_t callBackTimeIndex = 0;
};

}  // namespace game
