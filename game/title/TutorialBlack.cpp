/*
 * Finds the dark and its mark below a card screen, shows and places them, and lifts a part by
 * making it a child of the dark.
 */
#include "game/title/TutorialBlack.h"

namespace game {

void TutorialBlack::SetCardDeckMenuObj(const Node& rect) {
  back = rect.Need("Tutorial_black");
  push = back->Need("tuto_push");
  backImg = push->Need<Image>("img");
  backAnimator = push->Need<Animator>("img");
}

void TutorialBlack::SetActive(bool isFlag) {
  if (push) push->SetActive(isFlag);
  if (back) back->SetActive(isFlag);
}

void TutorialBlack::SetPushButtonPos(Vec3 rotation, Vec2 position) {
  if (push) setPushButtonPos(rotation, position, push->Parent()->ChildCount() - 1);
}

void TutorialBlack::setPushButtonPos(Vec3 rotation, Vec2 position, int index) {
  if (!push) return;
  push->SetLocalAngles(rotation);
  push->SetAnchoredPosition(position);
  push->SetIndex(index);
}

void TutorialBlack::setParentObject(Node* part) {
  if (!back) return;
  // Noted before the move, which changes it. There is one slot, so put a part back before lifting
  // another.
  parent_transform = part->Parent();
  part->SetParent(back, Keep::PLACE);
  // First among the children, so the mark stays in front.
  part->SetIndex(0);
}

void TutorialBlack::resetParentObject(Node* part) {
  if (parent_transform) part->SetParent(parent_transform, Keep::PLACE);
}

}  // namespace game
