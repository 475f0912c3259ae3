/*
 * Shows a window, plays a named animation on it and, after "Out", hides it.
 */
#include "game/ui/DialogWindowAnim.h"

#include "game/ui/UIHelper.h"

namespace game {

void DialogWindowAnim::InitAnim(std::string_view path) {
  DialogAnim = tf->Need<Animator>(path);
}

void DialogWindowAnim::SetActive(bool isActive) {
  tf->SetActive(isActive);
}

Step DialogWindowAnim::Play(Ref<Node> window, Ref<Animator> animator, std::string state) {
  if (window) window->SetActive(true);
  if (animator) co_await UIHelper::WaitAnimation(animator, state);
}

Step DialogWindowAnim::OutAnim() {
  // A copy, so that after the wait no member is read and a destroyed window is noticed.
  const Ref<Node> window = tf;
  co_await Anim("Out");
  if (window) window->SetActive(false);
}

}  // namespace game
