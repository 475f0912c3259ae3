// What packs of jewels contain besides.
#pragma once

#include <string>

#include "game/shop/data/ShopContents.h"
#include "game/util/Table.h"

namespace game {

// One extra in a pack, grouped under the pack's payment_id; the shared fields come from
// ShopContents.
struct MPaymentOmakeOne : ShopContents {
  int id = 0;
  std::string payment_id;  // the pack
  std::string comment;
  std::optional<Date> start_date;  // listed from then on

  static void Columns(ColumnList<MPaymentOmakeOne>& columns) {
    using One = MPaymentOmakeOne;
    ShopContents::Columns(columns);
    columns("id", &One::id)("payment_id", &One::payment_id)("comment", &One::comment);
    columns("start_date", &One::start_date);
  }
};

class MPaymentOmake : public GroupedTable<MPaymentOmake, MPaymentOmakeOne, &MPaymentOmakeOne::payment_id> {
 public:
  using One = MPaymentOmakeOne;

  // Goes through Get, so an empty id counts as having no extras.
  bool IsExist(const std::string& payment_id) const { return !Get(payment_id).empty(); }
  const std::vector<Row<One>>& Get(const std::string& payment_id) const {
    // Static because Get returns a reference, which must outlive the call.
    static const std::vector<Row<One>> NONE;
    return payment_id.empty() ? NONE : GetList(payment_id);
  }
  bool CheckFreeDiaOnly(const std::string& payment_id) const {  // nothing but jewels, or nothing at all
    // Jewels are left out of the test on purpose of the result: a line with only dia passes, one
    // with money as well does not. An empty list gives true.
    return std::ranges::none_of(Get(payment_id), [](const Row<One>& one) {
      return one->card_id > 0 || one->item_id > 0 || one->money > 0 || one->fp > 0 || one->avatar_id > 0 ||
             one->gallerybgm_id > 0 || one->poster_id > 0;
    });
  }
  int GetDia(const std::string& payment_id) const {
    // Summed in 64 bits and clamped at the end: two lines of 2,000,000,000 make 4,000,000,000,
    // more than an int holds.
    std::int64_t total = 0;
    for (const Row<One>& one : Get(payment_id)) total += one->dia;
    return ClampToInt(total);
  }
};

}  // namespace game
