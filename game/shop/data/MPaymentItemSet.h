// What the goods of the shop contain.
#pragma once

#include <string>

#include "game/shop/data/ShopContents.h"
#include "game/util/Table.h"

namespace game {

// One line of what the goods hold. What is given comes from ShopContents; this adds the line's own
// id and the goods it belongs to.
struct MPaymentItemSetOne : ShopContents {
  int id = 0;
  int payment_item_item_id = 0;  // the goods
  std::string comment;

  static void Columns(ColumnList<MPaymentItemSetOne>& columns) {
    using One = MPaymentItemSetOne;
    // The shared columns have to be registered too, or the inherited fields would stay unfilled.
    ShopContents::Columns(columns);
    columns("id", &One::id)("payment_item_item_id", &One::payment_item_item_id)("comment", &One::comment);
  }
};

// Grouped by the goods, not by the line's id, so one goods_id leads to several lines.
class MPaymentItemSet
    : public GroupedTable<MPaymentItemSet, MPaymentItemSetOne, &MPaymentItemSetOne::payment_item_item_id> {
 public:
  using One = MPaymentItemSetOne;

  bool IsExist(int goods_id) const { return dict.Contains(goods_id); }
  const std::vector<Row<One>>& Get(int goods_id) const { return GetList(goods_id); }
  std::vector<int> GetId(int goods_id) const {
    std::vector<int> ids;
    for (const Row<One>& one : Get(goods_id)) ids.push_back(one->id);
    return ids;
  }
  // Searches through all groups, because the lines are not keyed by their own id. Gives nullptr if
  // none matches.
  Row<One> GetOne(int id) const {
    for (const auto& [goods_id, contents] : dict) {
      for (const Row<One>& one : contents) {
        if (one->id == id) return one;
      }
    }
    return nullptr;
  }
};

}  // namespace game
