// Goods that draw as often as the player can pay for, within limits.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MGachaMaxOne {
  int id = 0;
  int gacha_id = 0;  // the goods
  int multiple = 0;  // draws for one price
  int lower_limit = 0, upper_limit = 0;
  int price_rm = 0, price_mc = 0, price_fp = 0;
  int ticket_item_id = 0, ticket_item_qty = 0;

  static void Columns(ColumnList<MGachaMaxOne>& columns) {
    using One = MGachaMaxOne;
    columns("id", &One::id)("gacha_id", &One::gacha_id)("multiple", &One::multiple);
    columns("lower_limit", &One::lower_limit)("upper_limit", &One::upper_limit);
    columns("price_rm", &One::price_rm)("price_mc", &One::price_mc)("price_fp", &One::price_fp);
    columns("ticket_item_id", &One::ticket_item_id)("ticket_item_qty", &One::ticket_item_qty);
  }
};

class MGachaMax : public KeyedTable<MGachaMax, MGachaMaxOne, &MGachaMaxOne::id> {
 public:
  using One = MGachaMaxOne;

  Row<One> GetByGachaGoodsID(int goods_id) const {
    return First([=](const One& one) { return one.gacha_id == goods_id; });
  }
};

}  // namespace game
