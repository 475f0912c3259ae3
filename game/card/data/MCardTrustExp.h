// How trust in a card grows. `next` of a level is the step that leads to it, so the trust that a level needs
// is the sum up to its row. Levels stand in rising order.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MCardTrustExpOne {
  int type = 0;
  int lv = 0;
  int next = 0;

  static void Columns(ColumnList<MCardTrustExpOne>& columns) {
    using One = MCardTrustExpOne;
    columns("type", &One::type)("lv", &One::lv)("next", &One::next);
  }
};

class MCardTrustExp
    : public NestedTable<MCardTrustExp, MCardTrustExpOne, &MCardTrustExpOne::type, &MCardTrustExpOne::lv> {
 public:
  using One = MCardTrustExpOne;

  int GetNext(int type, int lv) const;
  int GetMaxLv(int type) const;
  int GetTotalExp(int type) const;
  int GetTotalExp(int type, int lv) const;      // of all rows up to that level
  int GetLv(int type, int val) const;           // the level that so much trust has reached
  int GetNextVal(int type, int next_lv) const;  // what a level needs; 0 for a level without a row
};

}  // namespace game
