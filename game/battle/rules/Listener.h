// The numbers of somebody in the audience, or of the critic. LiveMob adds the figure.
#pragma once

#include "game/battle/data/MBossEnemy.h"
#include "game/battle/data/MEnemy.h"
#include "game/battle/rules/StatusBuff.h"

namespace game {

class Listener : public BuffHolder {
 public:
  // Those who ask for rhythm are more guarded, those who ask for harmony more patient.
  Listener(int index, const MEnemy::One& enemy, int lv, int targetStyle);
  Listener(int index, const MBossEnemy::One& critic);

  int m_Index;  // how many had been asked to come before
  int m_Lv;
  int m_Type;  // of MEnemyType; below 1: none
  int m_Hp;    // won over at 0
  int m_BaseHp;
  int m_BaseDef;

  int m_MaxHp() const { return m_BaseHp; }
  int m_Def() const;
  int GetFan() const { return 1; }
  bool SubHpAttract(float value);  // true for the hit that wins them over
};

}  // namespace game
