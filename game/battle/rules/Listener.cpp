/*
 * Works out the hit points and defence of a listener or critic, and applies debuffs and hits to
 * them. The base values are fixed at construction; m_Def is derived from them at each reading,
 * while m_Hp falls with the hits.
 */
#include "game/battle/rules/Listener.h"

#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/util/Kinds.h"

namespace game {

namespace {

int RaisedBy(float perCent, int value) {
  return FloorToInt((perCent + 100) * static_cast<float>(value) / 100);
}

}  // namespace

// m_BaseHp copies m_Hp, so m_Hp has to stay declared before it.
Listener::Listener(int index, const MEnemy::One& enemy, int lv, int targetStyle)
    : m_Index(index),
      m_Lv(lv),
      m_Type(enemy.type),
      m_Hp(enemy.Hp(lv)),
      m_BaseHp(m_Hp),
      m_BaseDef(enemy.Def(lv)) {
  const MUtility& constants = MasterData::Texts();
  if (targetStyle == CommandType::RHYTHM)
    m_BaseDef = RaisedBy(constants.target_style_rhythm_buff(), m_BaseDef);
  if (targetStyle == CommandType::HARMONY)
    m_Hp = m_BaseHp = RaisedBy(constants.target_style_harmony_buff(), m_BaseHp);
}

Listener::Listener(int index, const MBossEnemy::One& critic)
    : m_Index(index),
      m_Lv(critic.lv),
      m_Type(critic.type),
      m_Hp(critic.hp),
      m_BaseHp(critic.hp),
      m_BaseDef(critic.def) {}

int Listener::m_Def() const {
  // Debuffs of all sources add up here: 25 and 25 halve the defence, and 100 or more leave 0.
  return std::max(0, FloorToInt((1 - Sum(&StatusBuff::m_DefDownRate) / 100) * static_cast<float>(m_BaseDef)));
}

bool Listener::SubHpAttract(float value) {
  // Someone already won over gives false, so the winning hit is reported once.
  if (m_Hp <= 0) return false;
  m_Hp = FloorToInt(std::max(static_cast<float>(m_Hp) - value, 0.f));
  return m_Hp < 1;
}

}  // namespace game
