/*
 * Plays the coming and going of a window and waits for each to end; SetAnimComponent must come
 * first, or both steps return at once.
 */
#include "game/shop/ShopDialogBase.h"

#include "game/frame/ScreenParts.h"
#include "game/ui/UIHelper.h"

namespace game {

void ShopDialogBase::SetAnimComponent(const Node& part) {
  anim = part.Need<Animator>("");
}

void ShopDialogBase::SetActive(bool isActive) {
  if (tf) tf->SetActive(isActive);
}

Step ShopDialogBase::SetWindowInAnim() {
  if (!anim) co_return;
  SetActive(true);
  PlaySe(Se::MENU);
  co_await SetWindowAnim(anim, "In");
}

Step ShopDialogBase::SetWindowOutAnim() {
  // A window that is already hidden, itself or through a parent, has no exit to wait for.
  if (!anim || !tf || !tf->ActiveInTree()) co_return;
  co_await SetWindowAnim(anim, "Out");
}

Step ShopDialogBase::SetWindowAnim(Ref<Animator> animator, std::string state) {
  return UIHelper::WaitAnimation(std::move(animator), std::move(state));
}

}  // namespace game
