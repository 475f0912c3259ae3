// Passes for a number of days.
#pragma once

#include <string>

#include "game/util/Table.h"

namespace game {

struct MPaymentCardOne {
  int payment_id = 0;
  std::string product_id, product_id_ios;  // in the stores of the platforms
  std::string name;
  int price = 0;
  int priority = 0;
  std::optional<Date> start_date, end_date;
  int n = 0;  // days
  int icon = 0;
  int term_type = 0;
  int rule = 0;

  static void Columns(ColumnList<MPaymentCardOne>& columns) {
    using One = MPaymentCardOne;
    columns("id", &One::payment_id)("product_id", &One::product_id)("product_id_ios", &One::product_id_ios);
    columns("name", &One::name)("price", &One::price)("priority", &One::priority);
    columns("start_date", &One::start_date)("end_date", &One::end_date)("n", &One::n)("icon", &One::icon);
    columns("term_type", &One::term_type)("rule", &One::rule);
  }
};

class MPaymentCard : public KeyedTable<MPaymentCard, MPaymentCardOne, &MPaymentCardOne::payment_id> {
 public:
  using One = MPaymentCardOne;

  using KeyedTable::Get;
  std::vector<int> Get() const;  // those on sale by the device's clock
};

}  // namespace game
