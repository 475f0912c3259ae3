// What each blooming gives a card: its level cap and its additions. A card's rows are those of its
// limit_over_type.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MCardLimitOverParamOne {
  int type = 0;
  int limitover = 0;
  int max_lv = 0;
  float param1_add_rate = 0, param2_add_rate = 0, param3_add_rate = 0;  // melody, rhythm, harmony; per cent
  int param1_add = 0, param2_add = 0, param3_add = 0;

  static void Columns(ColumnList<MCardLimitOverParamOne>& columns) {
    using One = MCardLimitOverParamOne;
    columns("type", &One::type)("limitover", &One::limitover)("max_lv", &One::max_lv);
    columns("param1_add_rate", &One::param1_add_rate)("param2_add_rate", &One::param2_add_rate);
    columns("param3_add_rate", &One::param3_add_rate);
    // One column for all three: the server counts with the same numbers.
    columns("param3_add", &One::param1_add)("param3_add", &One::param2_add)("param3_add", &One::param3_add);
  }
};

class MCardLimitOverParam
    : public NestedTable<MCardLimitOverParam, MCardLimitOverParamOne, &MCardLimitOverParamOne::type,
                         &MCardLimitOverParamOne::limitover> {
 public:
  using One = MCardLimitOverParamOne;
};

}  // namespace game
