// What a pass for a number of days gives.
#pragma once

#include <string>

#include "game/util/Table.h"

namespace game {

struct MPaymentCardBenefitOne {
  int id = 0;
  int goods_id = 0;   // the pass
  int frequency = 0;  // lines of one frequency stand together
  int type = 0;       // the money of 98 and of 99 is shown as two sums
  int count = 0;
  int item_id = 0, item_qty = 0;
  std::string info;
  int gold = 0;
  std::string comment;

  static void Columns(ColumnList<MPaymentCardBenefitOne>& columns) {
    using One = MPaymentCardBenefitOne;
    columns("id", &One::id)("goods_id", &One::goods_id)("frequency", &One::frequency)("type", &One::type);
    columns("count", &One::count)("item_id", &One::item_id)("item_qty", &One::item_qty)("info", &One::info);
    columns("gold", &One::gold)("comment", &One::comment);
  }
};

class MPaymentCardBenefit
    : public KeyedTable<MPaymentCardBenefit, MPaymentCardBenefitOne, &MPaymentCardBenefitOne::id> {
 public:
  using One = MPaymentCardBenefitOne;

  std::vector<Row<One>> GetList(int goods_id) const {
    return Where([=](const One& one) { return one.goods_id == goods_id; });
  }
};

}  // namespace game
