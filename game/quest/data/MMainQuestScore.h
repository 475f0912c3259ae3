// The total rank of a battle, from the points of its styles.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MMainQuestScoreOne {
  int rank = 0;  // a ScoreRank
  int total_score = 0;
  int drop_count = 0;

  static void Columns(ColumnList<MMainQuestScoreOne>& columns) {
    using One = MMainQuestScoreOne;
    columns("id", &One::rank)("total_score", &One::total_score)("drop_count", &One::drop_count);
  }
};

class MMainQuestScore : public KeyedTable<MMainQuestScore, MMainQuestScoreOne, &MMainQuestScoreOne::rank> {
 public:
  using One = MMainQuestScoreOne;

  int GetRank(int score) const {  // 0 below every threshold
    Row<One> best;
    for (const auto& [rank, one] : dict) {
      if (one->total_score <= score && (!best || one->total_score > best->total_score)) best = one;
    }
    return best ? best->rank : 0;
  }
};

}  // namespace game
