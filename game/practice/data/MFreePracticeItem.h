// Items that shorten a practice.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MFreePracticeItemOne {
  int ID = 0;
  int ItemID = 0;
  int SavingTime = 0;  // seconds

  static void Columns(ColumnList<MFreePracticeItemOne>& columns) {
    using One = MFreePracticeItemOne;
    columns("id", &One::ID)("item_id", &One::ItemID)("saving_time", &One::SavingTime);
  }
  // The table gives minutes: 5 becomes 300. The product is formed in 64 bits, as 40,000,000
  // minutes would overflow an int before the clamp. A second call on the same row would multiply
  // again.
  void Finish() { SavingTime = ClampToInt(std::int64_t{SavingTime} * Date::MINUTE); }
};

class MFreePracticeItem
    : public KeyedTable<MFreePracticeItem, MFreePracticeItemOne, &MFreePracticeItemOne::ID> {
 public:
  using One = MFreePracticeItemOne;

  std::vector<int> GetItemIDList() const {  // in rising order
    std::vector<int> ids;
    for (const Row<One>& one : SortedBy(Rows(), &One::ItemID)) ids.push_back(one->ItemID);
    return ids;
  }
  // The table is keyed by ID, so this searches row by row; if two rows share an item, the first
  // one counts.
  Row<One> GetByItemID(int item_id) const {
    return First([=](const One& one) { return one.ItemID == item_id; });
  }
};

}  // namespace game
