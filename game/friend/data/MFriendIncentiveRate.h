// The five ranks of lending cards to friends, in their order.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MFriendIncentiveRateOne {
  int id = 0;
  int bonus_rank = 0;
  int rate = 0;

  static void Columns(ColumnList<MFriendIncentiveRateOne>& columns) {
    using One = MFriendIncentiveRateOne;
    columns("id", &One::id)("bonus_rank", &One::bonus_rank)("rate", &One::rate);
  }
};

class MFriendIncentiveRate
    : public KeyedTable<MFriendIncentiveRate, MFriendIncentiveRateOne, &MFriendIncentiveRateOne::id> {
 public:
  using One = MFriendIncentiveRateOne;

  using KeyedTable::Get;
  std::vector<Row<One>> Get() const { return Rows(); }
};

}  // namespace game
