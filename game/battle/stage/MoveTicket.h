// What a listener who is won over sends to the counter of fans: it jumps up, flies, and lands.
#pragma once

#include "engine/animation/Animator.h"
#include "game/battle/BattleBaseObject.h"
#include "game/util/Callbacks.h"

namespace game {

class MoveTicket : public BattleBaseObject {
 public:
  MoveTicket(engine::Node* obj, engine::Vec2 target, SimpleFunc onArrival);

  void Update(float deltaTime, float speedScale, bool updateAnim) override;
  float RenderOrder() const { return m_Obj ? -m_Obj->AnchoredPosition().y : 0; }

 private:
  enum class State { GET, MOVE, ADD };
  void Enter(State state, const char* animation);
  void Fly(float deltaTime);

  State m_Step = State::GET;
  engine::Ref<engine::Animator> m_Anim;
  engine::Vec2 m_StartPos, m_TargetPos;
  SimpleFunc m_EffectFunc;
  float m_PastTime = 0;
  float m_MoveSec;
};

}  // namespace game
