// What players get when friends borrow their cards, rank by rank.
#pragma once

#include <string>

#include "game/util/Table.h"

namespace game {

struct MFriendIncentiveOne {
  int id = 0;
  int bonus_rank = 0;  // 1 to 5
  int item_id = 0, item_qty = 0;
  std::string comment;
  int limit_day = 0;

  // Ties each column name of the table to its field. The strings must match the data, whatever the
  // fields are called.
  static void Columns(ColumnList<MFriendIncentiveOne>& columns) {
    using One = MFriendIncentiveOne;
    columns("id", &One::id)("bonus_rank", &One::bonus_rank)("item_id", &One::item_id);
    columns("item_qty", &One::item_qty)("comment", &One::comment)("limit_day", &One::limit_day);
  }
};

class MFriendIncentive : public KeyedTable<MFriendIncentive, MFriendIncentiveOne, &MFriendIncentiveOne::id> {
 public:
  using One = MFriendIncentiveOne;

  using KeyedTable::Get;
  // Hands out all rows. The using line above is needed because a Get declared here would hide the
  // inherited one.
  std::vector<Row<One>> Get() const { return Rows(); }
};

}  // namespace game
