// What the shop shows on its first tab.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MPaymentRecommendedOne {
  int id = 0;
  int Type = 0;  // which table the next number is of
  int ListId = 0;

  static void Columns(ColumnList<MPaymentRecommendedOne>& columns) {
    using One = MPaymentRecommendedOne;
    columns("id", &One::id)("Type", &One::Type)("ListId", &One::ListId);
  }
};

class MPaymentRecommended
    : public KeyedTable<MPaymentRecommended, MPaymentRecommendedOne, &MPaymentRecommendedOne::id> {
 public:
  using One = MPaymentRecommendedOne;
  static constexpr int MPaymentRecommendedTypeITEM = 1;   // MPaymentItem
  static constexpr int MPaymentRecommendedTypeDIA = 2;    // MPayment
  static constexpr int MPaymentRecommendedTypeSUBSC = 3;  // MPaymentSubscription

  std::vector<Row<One>> GetList() const { return Rows(); }
};

}  // namespace game
