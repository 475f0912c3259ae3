// Attacks that take time to reach whom they are meant for.
#pragma once

#include "engine/animation/Animator.h"
#include "game/battle/BattleBaseObject.h"
#include "game/frame/EffectTimers.h"

namespace game {

class SpineChara;

// One that is drawn on the canvas. How it moves is up to each kind.
class AttackObject : public BattleBaseObject {
 public:
  void Update(float deltaTime, float speedScale, bool updateAnim) override;

  int m_Index, m_Attr, m_Atk;
  engine::Vec2 m_StartPos, m_TargetPos;
  float m_HitTime, m_HitTimeLast;  // the whole flight, and what is left of it

 protected:
  AttackObject(engine::Node* obj, int index, int attr, int atk, engine::Vec2 target, float hitTime);

  engine::Ref<engine::Animator> m_Anim;
};

// Particles that fly across the stage from a performer, in a straight line.
class CharaAttackObject : public BattleBaseObject {
 public:
  CharaAttackObject(engine::Node* obj, SpineChara* chara, int index, int style, engine::Vec3 target,
                    float hitTime, int damageHeight);

  void Update(float deltaTime, float speedScale, bool updateAnim) override;
  bool IsAtttackTime() const { return !m_IsAttack && m_AttackTime <= 0; }
  void AtttackHit() { m_IsAttack = true; }

  SpineChara* m_Chara;
  int m_Index, m_Style, m_DamageHeight;
  engine::Vec3 m_StartPos, m_TargetPos;
  float m_HitTime, m_HitTimeLast;

 private:
  engine::Ref<ParticleTimer> m_ParticleTimer;
  float m_AttackTime = 0;  // until it may hit
  bool m_IsAttack = false;
};

}  // namespace game
