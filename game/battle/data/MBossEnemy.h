// The critics, level by level.
#pragma once

#include <string>

#include "game/util/Table.h"
#include "game/util/TableParts.h"

namespace game {

struct MBossEnemyOne {
  struct Reward : RewardBase {};

  int boss_enemy_id = 0;
  int lv = 0;
  int indicate_lv = 0;  // the level that players read, unless it is 0
  int sd = 0;
  int icon = 0;  // the own id when the table names none
  std::string name;
  int type = 0;  // of MEnemyType
  int attr = 0;
  int hp = 0;
  int def = 0;
  int ticket = 0;
  Reward reward;
  // What the critic says; "|" breaks the line.
  std::string start_text, win_text, lose_text, concert_text;

  static void Columns(ColumnList<MBossEnemyOne>& columns);
  void Finish() {
    if (icon < 1) icon = boss_enemy_id;
  }
};

class MBossEnemy
    : public NestedTable<MBossEnemy, MBossEnemyOne, &MBossEnemyOne::boss_enemy_id, &MBossEnemyOne::lv> {
 public:
  using One = MBossEnemyOne;
  using Reward = MBossEnemyOne::Reward;

  using NestedTable::Get;
  Row<One> Get(int boss_enemy_id) const {  // the level that the table lists first
    const OrderedMap<int, Row<One>>& levels = GetRows(boss_enemy_id);
    return levels.IsEmpty() ? nullptr : levels.At(0).second;
  }
};

}  // namespace game
