/*
 * Tells a tap from a hold by counting frame time while a finger is down. OnPointer opens and
 * closes the press and handles the click, while OnUpdate adds the time and calls the hold
 * function, so both share the press state. ButtonHoldDC has a function for each case,
 * ButtonHoldSlide also passes events to a trigger above, and ButtonHold uses one function with a
 * list of delays.
 */
#include "game/ui/ButtonHold.h"

#include "engine/base/Clock.h"

namespace game {
namespace {

constexpr float LONGEST_FRAME = 0.2f;  // that counts: a tap during one that takes a second is no hold

// A copy, since the function may be replaced while it runs.
void Run(SimpleFunc function) {
  function();
}

}  // namespace

ENGINE_COMPONENT(ButtonHoldDC);
ENGINE_COMPONENT(ButtonHoldSlide);
ENGINE_COMPONENT(ButtonHold);

// --- ButtonHoldDC

void ButtonHoldDC::SetOnHold(SimpleFunc onHold, float sec, bool isOnce) {
  onHold_ = std::move(onHold);
  holdSec_ = sec;
  isOnce_ = isOnce;
}

void ButtonHoldDC::ResetPointerFunc() {
  onClick_ = {};
  onHold_ = {};
}

void ButtonHoldDC::OnUpdate() {
  if (!isPress_ || !(holdSec_ > 0)) return;
  pressSec_ += std::min(clock::FrameSeconds(), LONGEST_FRAME);
  // With a hold of 0.5 seconds, frames of a second each count as 0.2, so the third one fires at
  // 0.6. Without isOnce_, each later frame of the press fires again.
  if (pressSec_ < holdSec_ || (isOnce_ && isProced_)) return;
  isProced_ = true;
  Run(onHold_);
}

bool ButtonHoldDC::Takes(PointerKind kind) const {
  return kind != PointerKind::SCROLL && kind != PointerKind::POSSIBLE_DRAG && kind != PointerKind::ENTER;
}

void ButtonHoldDC::OnPointer(PointerKind kind, PointerEvent& event) {
  switch (kind) {
    case PointerKind::DOWN:
      isProced_ = false;
      isPress_ = event.mayClick;
      pressSec_ = 0;
      break;
    case PointerKind::EXIT:
      isPress_ = false;
      break;
    case PointerKind::CLICK:
      // Needs a press that is still open, so leaving the button or dragging too far cancels the
      // tap; isProced_ drops the click that ends a hold.
      if (std::exchange(isPress_, false) && !isProced_) Run(onClick_);
      break;
    case PointerKind::BEGIN_DRAG:
      if (ScrollRect_) ScrollRect_->BeginDrag(event);
      break;
    case PointerKind::DRAG:
      if (ScrollRect_) ScrollRect_->Drag(event);
      // Ends the press even without a scroll area; the finger must go down again to tap or hold.
      if (event.Travel() > TRAVEL) isPress_ = false;
      break;
    case PointerKind::END_DRAG:
      if (ScrollRect_) ScrollRect_->EndDrag(event);
      break;
    default:
      break;
  }
}

// --- ButtonHoldSlide

ButtonHoldSlide& ButtonHoldSlide::SetOnClick(SimpleFunc onClick) {
  ButtonHoldDC::SetOnClick(std::move(onClick));
  return *this;
}
// Hides the base setter, which returns nothing, so that calls can be chained on this type.
ButtonHoldSlide& ButtonHoldSlide::SetOnHold(SimpleFunc onHold, float sec, bool isOnce) {
  ButtonHoldDC::SetOnHold(std::move(onHold), sec, isOnce);
  return *this;
}
ButtonHoldSlide& ButtonHoldSlide::SetParentEventTrigger(EventTrigger* trigger) {
  m_ParentEventTrigger = trigger;
  return *this;
}
ButtonHoldSlide& ButtonHoldSlide::SetHoldSec(float sec) {
  holdSec_ = sec;
  return *this;
}

bool ButtonHoldSlide::Takes(PointerKind kind) const {
  return ButtonHoldDC::Takes(kind) && kind != PointerKind::BEGIN_DRAG && kind != PointerKind::END_DRAG;
}

void ButtonHoldSlide::OnPointer(PointerKind kind, PointerEvent& event) {
  ButtonHoldDC::OnPointer(kind, event);
  if (m_ParentEventTrigger && kind != PointerKind::CLICK) m_ParentEventTrigger->Fire(kind, event);
}

// --- ButtonHold

void ButtonHold::initCallBackTime() {
  callBackTime.clear();
  callBackTimeIndex = 0;
}

// Leaves callBackTime as it is, so delays given earlier stay in use.
void ButtonHold::SetCallBack(SimpleFunc func, bool isOnce) {
  callBack = std::move(func);
  isOnce_ = isOnce;
}
void ButtonHold::SetCallBack(SimpleFunc func, std::vector<float> times, bool isOnce) {
  callBackTime = std::move(times);
  SetCallBack(std::move(func), isOnce);
}

float ButtonHold::Threshold() const {
  return callBackTimeIndex < callBackTime.size() ? callBackTime[callBackTimeIndex] : 1;
}

void ButtonHold::OnUpdate() {
  if (!isPressed_) return;
  pressTime_ += std::min(clock::FrameSeconds(), LONGEST_FRAME);
  if (pressTime_ < Threshold() || !callBack) return;
  if (isOnce_) {
    // pressTime_ stays at or above the threshold, so the click that ends this press makes no
    // second call.
    isPressed_ = false;
  } else {
    pressTime_ = 0;
    // With delays of 0.5, 0.2 and 0.1 the calls come after 0.5 seconds, 0.2 later, then every 0.1,
    // as the index stops at the last one.
    if (callBackTimeIndex + 1 < callBackTime.size()) ++callBackTimeIndex;
  }
  Run(callBack);
}

bool ButtonHold::Takes(PointerKind kind) const {
  return kind == PointerKind::DOWN || kind == PointerKind::UP || kind == PointerKind::EXIT ||
         kind == PointerKind::CLICK;
}

void ButtonHold::OnPointer(PointerKind kind, PointerEvent& event) {
  if (kind == PointerKind::CLICK) {
    if (pressTime_ < Threshold()) Run(callBack);
    return;
  }
  // UP and EXIT close the press but leave pressTime_ alone, since the click is judged by it.
  isPressed_ = kind == PointerKind::DOWN && event.mayClick;
  if (!isPressed_) return;
  pressTime_ = 0;
  callBackTimeIndex = 0;
}

}  // namespace game
