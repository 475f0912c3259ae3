// What each blooming of an assist card costs, by rarity.
#pragma once

#include "game/util/Table.h"

namespace game {

// One row is the price of one stage for one rarity: two kinds of item with their numbers, and
// coins.
struct MAssistCardBloomingTablesOne {
  int rarity = 0;
  int stage = 0;
  int item1_id = 0, item1_num = 0;
  int item2_id = 0, item2_num = 0;
  int coin = 0;

  static void Columns(ColumnList<MAssistCardBloomingTablesOne>& columns) {
    using One = MAssistCardBloomingTablesOne;
    columns("rarity", &One::rarity)("stage", &One::stage)("item1_id", &One::item1_id);
    columns("item1_num", &One::item1_num)("item2_id", &One::item2_id)("item2_num", &One::item2_num);
    columns("coin", &One::coin);
  }
};

// Rarity and stage together are the key, so a row is found by rarity first and by stage within it.
class MAssistCardBloomingTables
    : public NestedTable<MAssistCardBloomingTables, MAssistCardBloomingTablesOne,
                         &MAssistCardBloomingTablesOne::rarity, &MAssistCardBloomingTablesOne::stage> {
 public:
  using One = MAssistCardBloomingTablesOne;

  const OrderedMap<int, Row<One>>& GetRarityDict(int rarity) const { return GetRows(rarity); }  // by stage
  // Builds a new list at each call. A place in it need not equal the stage; read that from the
  // row.
  std::vector<Row<One>> GetRarityList(int rarity) const {
    std::vector<Row<One>> rows;
    for (const auto& [stage, one] : GetRows(rarity)) rows.push_back(one);
    return rows;
  }
};

}  // namespace game
