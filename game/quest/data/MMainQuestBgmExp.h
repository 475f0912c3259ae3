// The experience that a piece of music needs for its next level. No such file is published at present.
#pragma once

#include <algorithm>
#include "game/util/Table.h"

namespace game {

struct MMainQuestBgmExpOne {
  int exp_type = 0, lv = 0, next = 0;

  static void Columns(ColumnList<MMainQuestBgmExpOne>& columns) {
    using One = MMainQuestBgmExpOne;
    columns("exp_type", &One::exp_type)("lv", &One::lv)("next", &One::next);
  }
};

class MMainQuestBgmExp : public NestedTable<MMainQuestBgmExp, MMainQuestBgmExpOne,
                                            &MMainQuestBgmExpOne::exp_type, &MMainQuestBgmExpOne::lv> {
 public:
  using One = MMainQuestBgmExpOne;

  int GetNext(int type, int lv) const {
    const Row<One> row = Get(type, lv);
    return row ? row->next : 0;
  }
  int GetMaxLv(int type) const {
    int most = 0;
    for (const auto& [lv, row] : GetRows(type)) most = std::max(most, lv);
    return most;
  }
};

}  // namespace game
