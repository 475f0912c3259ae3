/*
 * Fades, zooms and slides parts of the screen as routines that change a little, wait with
 * NextFrame and set the exact end value after their loop. The public functions pass a direction to
 * FadeAlpha, Zoom or SlideAndFade, which do the work. All slides write their progress to the one
 * UIFadePercent_.
 */
#include "game/util/Fades.h"

#include "engine/base/Clock.h"
#include "game/util/Maths.h"

namespace game::Util {
namespace {

void Show(engine::CanvasGroup& group, const Figures& figures, float alpha) {
  group.SetAlpha(alpha);
  for (const auto& figure : figures) figure->SetAlpha(alpha);
}

// What is shown in a frame was computed in the frame before it.
Step FadeAlpha(Ref<engine::CanvasGroup> group, Figures figures, float time, bool in) {
  float elapsed = 0;
  float share = 0;
  do {
    Show(*group, figures, in ? share : 1 - share);
    // A time of 0 ends the loop after one frame and is never divided by.
    share = time > 0 ? elapsed / time : 1;
    co_await NextFrame();
    elapsed += clock::FrameSeconds();
  } while (share < 1);
  Show(*group, figures, in ? 1 : 0);
}

constexpr float ZOOM = 0.2f;

Step Zoom(Ref<Node> part, float speed, bool in) {
  // In runs from 1.2 down to 1, out from 1 up to 1.2. The speed must be above 0, or the loop never
  // ends.
  const float from = in ? 1 + ZOOM : 1, way = in ? -ZOOM : ZOOM;
  for (float share = 0; share < 1; share += clock::FrameSeconds() * speed) {
    part->SetLocalScale(from + way * share);
    co_await NextFrame();
  }
  part->SetLocalScale(from + way);
}

Step SlideAndFade(Groups groups, Ref<Node> part, bool in) {
  UIFadePercent_ = 0;
  const float home = part->LocalPosition().x;
  const float start = in ? home - FADE_MOVE_LENG : home;
  co_await NextFrame();
  for (float time = GetFadeDelta(); time < FADE_MAX_CNT; time += GetFadeDelta()) {
    // The quarter sine starts fast and ends slowly: at half the time it is 0.707, which moves the
    // part by 35 whole units.
    UIFadePercent_ = std::sin(time / FADE_MAX_CNT * PI / 2);
    part->SetLocalX(start + std::trunc(UIFadePercent_ * FADE_MOVE_LENG));
    for (const auto& group : groups) group->SetAlpha(in ? UIFadePercent_ : 1 - UIFadePercent_);
    co_await NextFrame();
  }
  // After a slide out too, so that the next slide reads the right home.
  part->SetLocalX(home);
  for (const auto& group : groups) group->SetAlpha(in ? 1 : 0);
}

}  // namespace

Step UIFadeInAlpha(Ref<engine::CanvasGroup> canvasGroup, Figures anims, float time) {
  return FadeAlpha(std::move(canvasGroup), std::move(anims), time, true);
}

Step UIFadeOutAlpha(Ref<engine::CanvasGroup> canvasGroup, Figures anims, float time) {
  return FadeAlpha(std::move(canvasGroup), std::move(anims), time, false);
}

Step UIZoomIn(Ref<Node> transform, float speed) {
  return Zoom(std::move(transform), speed, true);
}

Step UIZoomOut(Ref<Node> transform, float speed) {
  return Zoom(std::move(transform), speed, false);
}

Step UIFadeIn(Groups groups, Ref<Node> obj) {
  return SlideAndFade(std::move(groups), std::move(obj), true);
}

Step UIFadeIn(Ref<engine::CanvasGroup> group, Ref<Node> obj) {
  return SlideAndFade({std::move(group)}, std::move(obj), true);
}

Step UIFadeOut(Groups groups, Ref<Node> obj) {
  return SlideAndFade(std::move(groups), std::move(obj), false);
}

Step UIFadeOut(Ref<engine::CanvasGroup> group, Ref<Node> obj) {
  return SlideAndFade({std::move(group)}, std::move(obj), false);
}

float GetFadeDelta() {
  // One long frame thus cannot skip the whole slide of 0.3 seconds.
  return std::min(clock::FrameSeconds(), FADE_MAX_ADD);
}

Step WaitForSeconds(float sec, BoolFunc func) {
  while (func()) {
    // The current frame is taken off before the first wait, so a time no longer than this frame
    // ends at once.
    sec -= clock::FrameSeconds();
    if (sec <= 0) break;
    co_await NextFrame();
  }
}

}  // namespace game::Util
