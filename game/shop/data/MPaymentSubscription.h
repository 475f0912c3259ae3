// Passes that renew themselves.
#pragma once

#include <string>

#include "game/util/Table.h"

namespace game {

// One row per pass. Both store ids are kept side by side, so the same row serves each platform.
struct MPaymentSubscriptionOne {
  int id = 0;
  std::string product_id, product_id_ios;  // in the stores of the platforms
  int money = 0;
  std::string name;
  std::string info;  // "|" breaks the line
  int icon = 0;
  int tab_name = 0;

  static void Columns(ColumnList<MPaymentSubscriptionOne>& columns) {
    using One = MPaymentSubscriptionOne;
    columns("id", &One::id)("product_id", &One::product_id)("product_id_ios", &One::product_id_ios);
    columns("money", &One::money)("name", &One::name)("info", &One::info)("icon", &One::icon);
    columns("tab_name", &One::tab_name);
  }
};

// The key is id. A recommendation of Type 3 points into this table, while the benefits name their
// pass through goods_id.
class MPaymentSubscription
    : public KeyedTable<MPaymentSubscription, MPaymentSubscriptionOne, &MPaymentSubscriptionOne::id> {
 public:
  using One = MPaymentSubscriptionOne;

  // The vector is built for the caller, who may sort or filter it without disturbing the table.
  std::vector<Row<One>> GetList() const { return Rows(); }
};

}  // namespace game
