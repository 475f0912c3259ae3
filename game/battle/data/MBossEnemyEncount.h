// The stages that critics visit.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MBossEnemyEncountOne {
  int stage_id = 0;
  int boss_enemy_id = 0;
  bool ui_target = false;  // the quest map shows how far the player has come with this one
  int max_lv = 0;          // the last level on this stage
  std::array<int, 10> prob{};

  static void Columns(ColumnList<MBossEnemyEncountOne>& columns) {
    using One = MBossEnemyEncountOne;
    columns("stage_id", &One::stage_id)("boss_enemy_id", &One::boss_enemy_id)("max_lv", &One::max_lv);
    columns.Flag("ui_target", &One::ui_target).Numbered("prob_{0}", &One::prob);
  }
};

class MBossEnemyEncount : public ListTable<MBossEnemyEncount, MBossEnemyEncountOne> {
 public:
  using One = MBossEnemyEncountOne;

  Row<One> GetEventBoss(int stage_id) const {
    return First([=](const One& one) { return one.stage_id == stage_id; });
  }
  Row<One> GetUITarget(int stage_id) const {
    return First([=](const One& one) { return one.stage_id == stage_id && one.ui_target; });
  }
};

}  // namespace game
