// What a card pays when a copy of a full-blown card arrives. A group without rows pays the common item.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MCardBloomingItemListOne {
  int id = 0;
  int getItemType = 0;  // the group, a card's blooming_get_item_type
  int item_id = 0;
  int item_cnt = 0;

  static void Columns(ColumnList<MCardBloomingItemListOne>& columns) {
    using One = MCardBloomingItemListOne;
    columns("id", &One::id)("getItemType", &One::getItemType);
    columns("item_id", &One::item_id)("item_cnt", &One::item_cnt);
  }
};

class MCardBloomingItemList
    : public KeyedTable<MCardBloomingItemList, MCardBloomingItemListOne, &MCardBloomingItemListOne::id> {
 public:
  using One = MCardBloomingItemListOne;

  std::vector<Row<One>> GetList(int type) const {
    return Where([=](const One& one) { return one.getItemType == type; });
  }
  std::vector<int> itemList(int type) const {  // their ids
    return KeysWhere([=](const One& one) { return one.getItemType == type; });
  }
};

}  // namespace game
