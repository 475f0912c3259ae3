// A highlight that blinks, in step with all others on the screen.
#pragma once

#include "engine/animation/Animator.h"

namespace game {

class PanelBlink : public engine::Component {
 public:
  void SetActive(bool isActive);
};

}  // namespace game
