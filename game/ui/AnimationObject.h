// An effect that plays its animation for some time and then takes its part away. Whoever made it moves it on.
#pragma once

#include "engine/animation/Animator.h"

namespace game {

class AnimationObject {
 public:
  AnimationObject(engine::Node* obj, engine::Animator* anim, float time);
  virtual ~AnimationObject() = default;

  float m_TimeScale = 1;  // of its own, on top of the speed that it is given
  void Update(float deltaTime, float speed);
  bool IsReleased() const { return !m_Obj; }
  virtual void Release();

 private:
  engine::Ref<engine::Node> m_Obj;
  engine::Ref<engine::Animator> m_Anim;
  float m_Timer;
};

}  // namespace game
