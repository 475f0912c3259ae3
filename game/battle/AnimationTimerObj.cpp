/*
 * Ends a stage object's life once and counts down the time of an animated one.
 */
#include "game/battle/AnimationTimerObj.h"

#include "game/util/Objects.h"

namespace game {

void BattleBaseObject::Release() {
  // The flag is set before the node is destroyed, so a second call does nothing.
  if (!std::exchange(m_IsRelease, true)) Util::DestroyGameObject(m_Obj);
}

AnimationTimerObj::AnimationTimerObj(Node* obj, float timer)
    : BattleBaseObject(obj), m_Timer(timer), m_Anim(obj->GetAllBelow<Animator>()) {}

void AnimationTimerObj::Update(float deltaTime, float speedScale, bool updateAnim) {
  for (const Ref<Animator>& animator : m_Anim) {
    if (animator) animator->SetSpeed(AnimationSpeed(speedScale, updateAnim));
  }
  // The time stands still with the animation.
  if (updateAnim) m_Timer = std::max(m_Timer - deltaTime, 0.f);
}

}  // namespace game
