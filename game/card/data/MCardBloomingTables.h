// What each blooming costs, by rarity.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MCardBloomingTablesOne {
  int id = 0;
  int rarity = 0;
  int stage = 0;
  int common = 0;  // items that suit every card
  int unique = 0;  // items of the card's character
  int coin = 0;

  int getItemNum(int type) const { return type == 0 ? common : unique; }

  static void Columns(ColumnList<MCardBloomingTablesOne>& columns) {
    using One = MCardBloomingTablesOne;
    columns("id", &One::id)("rarity", &One::rarity)("stage", &One::stage);
    columns("common", &One::common)("unique", &One::unique)("coin", &One::coin);
  }
};

class MCardBloomingTables
    : public NestedTable<MCardBloomingTables, MCardBloomingTablesOne, &MCardBloomingTablesOne::rarity,
                         &MCardBloomingTablesOne::stage> {
 public:
  using One = MCardBloomingTablesOne;

  std::vector<Row<One>> Get(int Rarity) const {  // the first blooming first
    std::vector<Row<One>> rows;
    for (const auto& [stage, one] : GetRows(Rarity)) rows.push_back(one);
    return rows;
  }
};

}  // namespace game
