// A window inside the template of a screen: shown and hidden as a whole, with the states "In" and "Out" for
// coming and going.
#pragma once

#include <string>

#include "engine/animation/Animator.h"
#include "engine/base/Step.h"
#include "engine/scene/Node.h"

namespace game {

class ShopDialogBase {
 public:
  ShopDialogBase() = default;
  explicit ShopDialogBase(engine::Ref<engine::Node> part) : tf(std::move(part)) {}

  void SetAnimComponent(const engine::Node& part);
  void SetActive(bool isActive);
  engine::Step SetWindowInAnim();   // shows it, with its sound; without an animator neither comes
  engine::Step SetWindowOutAnim();  // leaves it to the caller to hide the window
  static engine::Step SetWindowAnim(engine::Ref<engine::Animator> animator, std::string state);

  engine::Ref<engine::Node> tf;
  engine::Ref<engine::Animator> anim;
};

}  // namespace game
