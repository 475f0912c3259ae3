// An effect on the stage that goes by the stage's clock and ends by itself.
#pragma once

#include <vector>

#include "engine/animation/Animator.h"
#include "game/battle/BattleBaseObject.h"
#include "game/frame/EffectTimers.h"

namespace game {

class ParadeParticle : public BattleBaseObject {
 public:
  explicit ParadeParticle(engine::Node* obj);

  void Update(float deltaTime, float speedScale, bool updateAnim) override;
  void SetTimer(float seconds);  // nothing new is born after that; it ends a second later

 private:
  engine::Ref<ParticleTimer> m_Particle;
  std::vector<engine::Ref<engine::Animator>> m_Anim;
};

}  // namespace game
