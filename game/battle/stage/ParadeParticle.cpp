/*
 * Keeps an effect's particles and animators in step with the stage and releases it when its timer
 * is due, or when the timer itself is gone.
 */
#include "game/battle/stage/ParadeParticle.h"

namespace game {

// Animators are gathered once, so those added below later are not slowed or paused.
ParadeParticle::ParadeParticle(Node* obj)
    : BattleBaseObject(obj),
      m_Particle(obj->GetOrAdd<ParticleTimer>()),
      m_Anim(obj->GetAllBelow<Animator>()) {}

void ParadeParticle::Update(float deltaTime, float speedScale, bool updateAnim) {
  if (m_Particle) m_Particle->UpdateParam(deltaTime, updateAnim);
  for (const Ref<Animator>& animator : m_Anim) {
    if (animator) animator->SetSpeed(AnimationSpeed(speedScale, updateAnim));
  }
  if (!m_Particle || m_Particle->IsReleaseTime()) Release();
}

void ParadeParticle::SetTimer(float seconds) {
  if (m_Particle) m_Particle->SetEmissionTimer(seconds).SetReleaseTimer(seconds + 1);
}

}  // namespace game
