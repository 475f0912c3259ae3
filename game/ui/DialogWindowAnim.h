// The base of windows inside a screen's template that come and go with an animation.
#pragma once

#include <string>
#include <string_view>

#include "engine/animation/Animator.h"
#include "engine/base/Step.h"

namespace game {

class DialogWindowAnim {
 public:
  explicit DialogWindowAnim(engine::Node* root) : tf(root) {}
  virtual ~DialogWindowAnim() = default;

  void InitAnim(std::string_view path);  // where the animator is, below the window
  void SetActive(bool isActive);
  // Shows the window first, and ends at once without an animator.
  engine::Step Anim(std::string state) const { return Play(tf, DialogAnim, std::move(state)); }
  virtual engine::Step InAnim() { return Anim("In"); }
  virtual engine::Step OutAnim();  // ends hidden

  static engine::Step Play(engine::Ref<engine::Node> window, engine::Ref<engine::Animator> animator,
                           std::string state);

  engine::Ref<engine::Node> tf;
  engine::Ref<engine::Animator> DialogAnim;
};

}  // namespace game
