// The player's ranks.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MExpOne {
  int lv = 0;
  int next = 0;     // experience to the next rank
  int lp = 0;       // added to the LP that every rank starts from
  int friend_ = 0;  // how many friends

  static void Columns(ColumnList<MExpOne>& columns) {
    columns("lv", &MExpOne::lv)("next", &MExpOne::next)("lp", &MExpOne::lp)("friend", &MExpOne::friend_);
  }
};

class MExp : public KeyedTable<MExp, MExpOne, &MExpOne::lv> {
 public:
  using One = MExpOne;
  int maxLv = 1;

  void Put(Row<One> one);

  int Next(int lv) const;
  int NextMaxLv(int lv, int exp) const;  // what is missing to the last rank
  int MaxLp(int lv, int lp_base) const;
  int MaxFriend(int lv) const;
};

}  // namespace game
