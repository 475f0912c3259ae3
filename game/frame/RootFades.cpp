/*
 * Fades the loading cover and the title cover over several frames, and plays the wipe. Each fade
 * first switches off the other cover, then counts the remaining time down by the length of each
 * frame and derives the alpha from it. The wipe is independent of both covers.
 */
#include "engine/base/Clock.h"
#include "engine/ui/Image.h"
#include "game/frame/Root.h"
#include "game/ui/UIHelper.h"

namespace game {

// --- The covers ---

void Root::FadeActive(bool isActive) {
  m_LoadingObj->SetActive(isActive);
  m_LoadingCanvasGroup->SetAlpha(isActive ? 1 : 0);
}

void Root::TitleFadeActive(bool isActive, float r, float g, float b) {
  m_FadeObj->SetActive(isActive);
  if (isActive) m_FadeImage->SetColor({r, g, b, 1});
}

void Root::WipeActive(bool isActive) {
  if (m_WipeObj) m_WipeObj->SetActive(isActive);
}

bool Root::GetWipeActive() const {
  return m_WipeObj && m_WipeObj->Active();
}

bool Root::IsLoadingFade() const {
  return m_LoadingObj->Active();
}

bool Root::IsTitleFade() const {
  return m_FadeObj->Active();
}

// --- From one screen to the next ---

Step Root::FadeIn(float time) {
  if (IsLoadingFade()) {
    co_await FadeIn_(time);
  } else if (IsTitleFade()) {
    co_await TitleFadeIn_(time);
  }
}

Step Root::FadeIn_(float time) {
  TitleFadeActive(false);
  FadeActive(true);
  for (float rest = time; rest > 0; rest -= clock::FrameSeconds()) {
    // Falls from 1 towards 0: with a time of 0.4 and 0.1 seconds left it is 0.25. A time of 0
    // skips the loop, so nothing is divided by it.
    m_LoadingCanvasGroup->SetAlpha(rest / time);
    co_await NextFrame();
  }
  FadeActive(false);
}

Step Root::FadeOut(float time) {
  TitleFadeActive(false);
  // A loading cover that is already there stays as it is and does not start again from
  // transparent. The title cover is gone by now, even for a time of 0.
  if (IsLoadingFade() || time <= 0) co_return;
  FadeActive(true);
  for (float rest = time; rest > 0; rest -= clock::FrameSeconds()) {
    m_LoadingCanvasGroup->SetAlpha(1 - rest / time);
    co_await NextFrame();
  }
  m_LoadingCanvasGroup->SetAlpha(1);
}

Step Root::TitleFadeIn_(float time) {
  FadeActive(false);
  // Switched on directly, because TitleFadeActive(true) would repaint the cover in its default
  // black.
  m_FadeObj->SetActive(true);
  for (float rest = time; rest > 0; rest -= clock::FrameSeconds()) {
    m_FadeImage->SetAlpha(rest / time);
    co_await NextFrame();
  }
  m_FadeImage->SetAlpha(0);
  TitleFadeActive(false);
  co_await NextFrame();
}

Step Root::TitleFadeOut(float time, float r, float g, float b) {
  FadeActive(false);
  TitleFadeActive(true, r, g, b);
  for (float rest = time; rest > 0; rest -= clock::FrameSeconds()) {
    m_FadeImage->SetAlpha(1 - rest / time);
    co_await NextFrame();
  }
  m_FadeImage->SetAlpha(1);
  co_await NextFrame();
}

Step Root::FadeDummy() {
  co_return;
}

// --- The wipe ---

Step Root::WipeIn() {
  WipeActive(true);
  co_await UIHelper::WaitAnimation(m_WipeAnim, "WipeIn");
}

Step Root::WipeOut() {
  WipeActive(true);
  co_await UIHelper::WaitAnimation(m_WipeAnim, "WipeOut");
  WipeActive(false);
}

}  // namespace game
