// The rarities that goods draw from.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MGachaTablesOne {
  int id = 0;
  int tables_id = 0;  // the group, which goods name
  int rarity = 0;
  int probability = 0;
  bool pick = false;

  static void Columns(ColumnList<MGachaTablesOne>& columns) {
    using One = MGachaTablesOne;
    columns("id", &One::id)("tables_id", &One::tables_id)("rarity", &One::rarity);
    columns("probability", &One::probability).Flag("pick", &One::pick);
  }
};

class MGachaTables : public KeyedTable<MGachaTables, MGachaTablesOne, &MGachaTablesOne::id> {
 public:
  using One = MGachaTablesOne;

  std::vector<Row<One>> GetList(int tables_id) const {
    return Where([=](const One& one) { return one.tables_id == tables_id; });
  }
  // The rarities of the first run's ten draws, in any order. Empty when the table lacks a group.
  std::vector<int> FirstRun() const {
    constexpr int R = 20020, SR = 20030, SSR = 20040;  // groups, whose first row counts
    std::vector<int> rarities;
    for (const int group : {R, R, R, R, R, R, R, SR, SR, SSR}) {
      const std::vector<Row<One>> rows = GetList(group);
      if (rows.empty()) return {};
      rarities.push_back(rows.front()->rarity);
    }
    return rarities;
  }
};

}  // namespace game
