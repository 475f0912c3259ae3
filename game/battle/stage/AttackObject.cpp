/*
 * Carries attacks from where their node stands at creation to a target, so the node has to be
 * placed before the object is made. The canvas kind only keeps its animator at the stage's speed
 * here. The particle kind also moves its node in each running Update, and counts its flight down
 * by the same steps.
 */
#include "game/battle/stage/AttackObject.h"

#include <algorithm>

namespace game {

AttackObject::AttackObject(Node* obj, int index, int attr, int atk, Vec2 target, float hitTime)
    : BattleBaseObject(obj),
      m_Index(index),
      m_Attr(attr),
      m_Atk(atk),
      m_StartPos(obj->AnchoredPosition()),
      m_TargetPos(target),
      m_HitTime(hitTime),
      m_HitTimeLast(hitTime),
      m_Anim(obj->Get<Animator>()) {}

void AttackObject::Update(float, float speedScale, bool updateAnim) {
  if (m_Anim) m_Anim->SetSpeed(AnimationSpeed(speedScale, updateAnim));
}

CharaAttackObject::CharaAttackObject(Node* obj, SpineChara* chara, int index, int style, Vec3 target,
                                     float hitTime, int damageHeight)
    : BattleBaseObject(obj),
      m_Chara(chara),
      m_Index(index),
      m_Style(style),
      m_DamageHeight(damageHeight),
      m_StartPos(obj->Position()),
      m_TargetPos(target),
      m_HitTime(hitTime),
      m_HitTimeLast(hitTime),
      m_ParticleTimer(obj->Get<ParticleTimer>()) {}

void CharaAttackObject::Update(float deltaTime, float, bool updateAnim) {
  if (m_ParticleTimer) m_ParticleTimer->UpdateParam(deltaTime, updateAnim);
  // The particles are told of a pause first, since nothing below runs during one.
  if (!updateAnim || !m_Obj) return;
  // Limited to the time left, so the countdown stops at 0: with 0.01 s left, a frame of 0.03 s
  // counts as 0.01.
  const float step = std::min(m_HitTimeLast, deltaTime);
  m_HitTimeLast -= step;
  m_AttackTime -= step;
  // A step that is longer than the time left after it must not carry the attack past its target.
  const bool arrives = step >= m_HitTimeLast;
  const Vec3 here = m_Obj->Position();
  // With no time left `arrives` is true, so there is no division by 0.
  m_Obj->SetPosition(arrives ? m_TargetPos : here + (m_TargetPos - here) * (step / m_HitTimeLast));
}

}  // namespace game
