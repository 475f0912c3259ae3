// What a card of each rarity costs in draw points, for cases that share their prices.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MGachaTradeOne {
  int id = 0;
  int ssr_rate = 0, sr_rate = 0, r_rate = 0;

  static void Columns(ColumnList<MGachaTradeOne>& columns) {
    using One = MGachaTradeOne;
    columns("id", &One::id)("ssr_rate", &One::ssr_rate)("sr_rate", &One::sr_rate)("r_rate", &One::r_rate);
  }
};

class MGachaTrade : public KeyedTable<MGachaTrade, MGachaTradeOne, &MGachaTradeOne::id> {
 public:
  using One = MGachaTradeOne;
};

}  // namespace game
