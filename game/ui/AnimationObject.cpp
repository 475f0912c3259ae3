/*
 * Plays at m_TimeScale times the given speed, but counts its time down by deltaTime alone and
 * destroys the node at zero.
 */
#include "game/ui/AnimationObject.h"

namespace game {

AnimationObject::AnimationObject(Node* obj, Animator* anim, float time)
    : m_Obj(obj), m_Anim(anim), m_Timer(time) {}

void AnimationObject::Update(float deltaTime, float speed) {
  if (m_Anim) m_Anim->SetSpeed(m_TimeScale * speed);
  m_Timer -= deltaTime;
  if (m_Timer <= 0) Release();
}

void AnimationObject::Release() {
  Destroy(m_Obj);
}

}  // namespace game
