// What a pass gives.
#pragma once

#include <string>

#include "game/shop/data/MPaymentSubscriptionVersion.h"

namespace game {

struct MPaymentSubscriptionBenefitOne {
  int id = 0;
  int goods_id = 0;  // the pass
  int frequency = 0;
  int type = 0;   // 1: fills up the LP, 2: a draw that would cost paid jewels
  int count = 0;  // how often
  int item_id = 0, item_qty = 0;
  std::string info, info_2;
  int gold = 0;
  std::string comment;
  int limitday = 0;
  std::string daily_limit_time;
  int version_id = 0;  // of the pass

  static void Columns(ColumnList<MPaymentSubscriptionBenefitOne>& columns) {
    using One = MPaymentSubscriptionBenefitOne;
    columns("id", &One::id)("goods_id", &One::goods_id)("frequency", &One::frequency)("type", &One::type);
    columns("count", &One::count)("item_id", &One::item_id)("item_qty", &One::item_qty)("info", &One::info);
    columns("info_2", &One::info_2)("gold", &One::gold)("comment", &One::comment);
    columns("limitday", &One::limitday)("daily_limit_time", &One::daily_limit_time);
    columns("version_id", &One::version_id);
  }
  // Older data has no versions: the benefits of the first one are in force.
  bool IsValid(const std::shared_ptr<MPaymentSubscriptionVersion>& versions) const {
    if (!versions) return version_id < 2;
    const Row<MPaymentSubscriptionVersion::One> version = versions->Get(version_id);
    return version && version->IsValid();
  }
};

class MPaymentSubscriptionBenefit
    : public KeyedTable<MPaymentSubscriptionBenefit, MPaymentSubscriptionBenefitOne,
                        &MPaymentSubscriptionBenefitOne::id> {
 public:
  using One = MPaymentSubscriptionBenefitOne;

  std::vector<Row<One>> GetList() const { return Rows(); }
};

}  // namespace game
