// The versions of the pass. The first one in force counts.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MPaymentSubscriptionVersionOne {
  // Benefits name a version by this id, not by the version number below: their own IsValid looks
  // it up with Get.
  int id = 0;
  int goods_id = 0;
  int version = 0;
  std::optional<Date> start_date, end_date;

  static void Columns(ColumnList<MPaymentSubscriptionVersionOne>& columns) {
    using One = MPaymentSubscriptionVersionOne;
    columns("id", &One::id)("goods_id", &One::goods_id)("version", &One::version);
    columns.Release("start_date", &One::start_date).Release("end_date", &One::end_date);
  }
  bool IsStart() const { return IsReleased(start_date); }
  bool IsEnd() const;  // its last second still counts
  // IsEnd reads the clock at each call, so the answer can turn false while the table stays loaded.
  // Ask again rather than keep it.
  bool IsValid() const { return IsStart() && !IsEnd(); }
};

class MPaymentSubscriptionVersion
    : public KeyedTable<MPaymentSubscriptionVersion, MPaymentSubscriptionVersionOne,
                        &MPaymentSubscriptionVersionOne::id> {
 public:
  using One = MPaymentSubscriptionVersionOne;

  std::vector<Row<One>> GetList() const { return Rows(); }
};

}  // namespace game
