/*
 * Lets screens fade groups, wait for animations, pass touches on to a list and filter typed text.
 * The fades and waits are coroutines that go on frame by frame; the fades with a time scale wrap
 * it into a function of the frame time and pass that to the other form. The input filter relies on
 * the set of signs that LoadEnebleCharArray fills beforehand.
 */
#include "game/ui/UIHelper.h"

#include <set>

#include "engine/assets/Resources.h"
#include "engine/base/Clock.h"
#include "engine/device/Files.h"
#include "game/util/Pictures.h"

namespace game::UIHelper {
namespace {

std::set<char32_t> m_EnebleCharArray;  // empty until it is read

D_DeltaTime ByFrameTime(float scale) {
  // With a scale of 2, a frame of 0.02 seconds gives 0.04, so a fade takes about 25 frames.
  return [scale] { return clock::FrameSeconds() * scale; };
}

// The event goes on to the list as if it had begun there.
void HandOn(ScrollArea* parent, EventTrigger* trigger, PointerKind kind,
            void (ScrollArea::*method)(PointerEvent&)) {
  trigger->Add(kind, [area = Ref<ScrollArea>(parent), method](PointerEvent& event) {
    if (area) (area.Get()->*method)(event);
  });
}

}  // namespace

Step CanvasGroupFadeIn(Ref<CanvasGroup> canvasGroup, float timeScale) {
  return CanvasGroupFadeIn(std::move(canvasGroup), ByFrameTime(timeScale));
}

Step CanvasGroupFadeIn(Ref<CanvasGroup> canvasGroup, D_DeltaTime DeltaTime) {
  // The step is read after the wait, so it belongs to the new frame. The steps have to add up to
  // 1, or the loop goes on.
  for (float alpha = 0; alpha < 1; alpha += DeltaTime()) {
    canvasGroup->SetAlpha(alpha);
    co_await NextFrame();
  }
  canvasGroup->SetAlpha(1);
}

Step CanvasGroupFadeOut(Ref<CanvasGroup> canvasGroup, float timeScale) {
  return CanvasGroupFadeOut(std::move(canvasGroup), ByFrameTime(timeScale));
}

Step CanvasGroupFadeOut(Ref<CanvasGroup> canvasGroup, D_DeltaTime DeltaTime) {
  // The group may go away between two frames, which ends the fade.
  for (float alpha = 1; alpha > 0 && canvasGroup; alpha -= DeltaTime()) {
    canvasGroup->SetAlpha(alpha);
    co_await NextFrame();
  }
  if (canvasGroup) canvasGroup->SetAlpha(0);
}

Step WaitAnimation(Ref<Animator> anim) {
  co_await NextFrame();  // what was just begun is the current state from here on
  while (anim->Time() < 1) co_await NextFrame();
}

Step WaitAnimation(Ref<Animator> anim, std::string animName) {
  anim->Play(animName, 0);
  co_await WaitAnimation(anim);
}

Step WaitAnimation(Ref<Animator> anim, Ref<Image> background) {
  co_await NextFrame();
  background->SetColor(INIT_COLOR);
  while (anim->Time() < 1) {
    co_await NextFrame();
    // Written after each wait, the last one included, so the picture is still invisible when the
    // routine ends.
    background->SetColor(INIT_COLOR);
  }
}

Ref<EventTrigger> CreateEventTrigger(Node* obj) {
  if (!obj) return nullptr;
  if (Ref<EventTrigger> trigger = obj->Get<EventTrigger>()) {
    // Without this, setting up the same part again would leave its old handlers running too.
    trigger->Clear();
    return trigger;
  }
  obj->GetOrAdd<Image>()->SetPicture(Util::LoadDefaultSprite());
  return obj->Add<EventTrigger>();
}

void EventTriggerToScrollRect(ScrollArea* parent, EventTrigger* trigger) {
  EventTriggerToScrollRect_OnBeginDrag(parent, trigger);
  EventTriggerToScrollRect_OnEndDragp(parent, trigger);
  EventTriggerToScrollRect_OnDrag(parent, trigger);
}

void EventTriggerToScrollRect_OnBeginDrag(ScrollArea* parent, EventTrigger* trigger) {
  HandOn(parent, trigger, PointerKind::DOWN, &ScrollArea::BeginDrag);
}

void EventTriggerToScrollRect_OnEndDragp(ScrollArea* parent, EventTrigger* trigger) {
  HandOn(parent, trigger, PointerKind::UP, &ScrollArea::EndDrag);
}

void EventTriggerToScrollRect_OnDrag(ScrollArea* parent, EventTrigger* trigger) {
  HandOn(parent, trigger, PointerKind::DRAG, &ScrollArea::Drag);
}

void LoadEnebleCharArray() {
  // A file that was missing or empty leaves the set empty, so the next call tries again.
  if (!m_EnebleCharArray.empty()) return;
  const std::string file = resources::FindFile("Default/enable_text", {"txt"});
  const std::string signs = files::Read(file).value_or("");
  for (std::string_view rest = signs; !rest.empty();) m_EnebleCharArray.insert(TakeCharacter(rest));
}

std::string InputField_OnEndEdit(const std::string& text, int limit, bool enebleEmoji) {
  std::string kept = text;
  // An empty set means no filter; otherwise it would drop every sign.
  if (!m_EnebleCharArray.empty() && !enebleEmoji) {
    kept.clear();
    for (std::string_view rest = text; !rest.empty();) {
      const char32_t sign = TakeCharacter(rest);
      if (m_EnebleCharArray.contains(sign)) AppendCharacter(kept, sign);
    }
  }
  // Cut after the filter, so dropped signs use up none of the limit.
  return limit > 0 ? UnitSubstring(kept, 0, limit) : kept;
}

}  // namespace game::UIHelper
