// Gifts that come with draws, step by step. A step belongs to one of the goods, or to a group of them.
#pragma once

#include <string>

#include "game/util/Table.h"

namespace game {

class MGachaGoods;

struct MGachaOmakeOne {
  int id = 0;
  int gacha_id = 0;        // the goods, not the case
  int omake_group_id = 0;  // above 0: of all goods with this group
  int step_order = 0;
  int money = 0, dia = 0, fp = 0;
  int item_id = 0, item_num = 0;
  int card_id = 0;
  int avatar_id = 0;
  int achievement_id = 0;
  std::string comment;  // "|" breaks the line
  int limit_day = 0;

  static void Columns(ColumnList<MGachaOmakeOne>& columns);
};

class MGachaOmake : public KeyedTable<MGachaOmake, MGachaOmakeOne, &MGachaOmakeOne::id> {
 public:
  using One = MGachaOmakeOne;

  std::vector<Row<One>> Get(int goods_id, const MGachaGoods& goods) const;  // its own steps, then its group's
  std::vector<Row<One>> GetByGachaCase(int gacha_id, const MGachaGoods& goods) const;
  bool IsLastStep(const One& one, const MGachaGoods& goods) const;
  int GetLastStep(int goods_id, const MGachaGoods& goods) const;

 private:
  static std::vector<Row<One>> InSteps(std::vector<Row<One>> rows);
};

}  // namespace game
