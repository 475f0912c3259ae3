// An animated thing on the stage that lasts for a time.
#pragma once

#include <vector>

#include "engine/animation/Animator.h"
#include "game/battle/BattleBaseObject.h"

namespace game {

class AnimationTimerObj : public BattleBaseObject {
 public:
  AnimationTimerObj(engine::Node* obj, float timer);
  void Update(float deltaTime, float speedScale, bool updateAnim) override;

  float m_Timer;  // seconds left

 private:
  std::vector<engine::Ref<engine::Animator>> m_Anim;
};

}  // namespace game
