// The kinds of listeners that a concert meets.
#pragma once

#include <string>

#include "game/util/Table.h"

namespace game {

struct MEnemyOne {
  int enemy_id = 0;
  int sd = 0;    // the small figure
  int icon = 0;  // the own id when the table names none
  std::string name;
  std::string info;  // "|" breaks the line
  int type = 0;      // of MEnemyType; below 1: none
  int hp = 0;
  float hp_grow = 0;  // for each level above the first
  int def = 0;
  float def_grow = 0;

  static void Columns(ColumnList<MEnemyOne>& columns) {
    using One = MEnemyOne;
    columns("id", &One::enemy_id)("sd", &One::sd)("icon", &One::icon)("name", &One::name)("info", &One::info);
    columns("type", &One::type)("hp", &One::hp)("hp_grow", &One::hp_grow);
    columns("def", &One::def)("def_grow", &One::def_grow);
  }
  void Finish() {
    if (icon < 1) icon = enemy_id;
  }

  int Hp(int lv) const { return FloorToInt(hp_grow * static_cast<float>(lv - 1) + static_cast<float>(hp)); }
  int Def(int lv) const { return def + FloorToInt(def_grow * static_cast<float>(lv - 1)); }
};

class MEnemy : public KeyedTable<MEnemy, MEnemyOne, &MEnemyOne::enemy_id> {
 public:
  using One = MEnemyOne;
};

}  // namespace game
