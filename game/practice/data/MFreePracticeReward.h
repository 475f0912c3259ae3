// What a practice can bring.
#pragma once

#include "game/util/Table.h"

namespace game {

// One possible reward. Rows with the same RewardTable form the list a menu offers, so that number
// repeats while ID is the key.
struct MFreePracticeRewardOne {
  int ID = 0;
  int RewardTable = 0;  // which the menus name
  int RewardType = 0;   // an ItemType
  int RewardID = 0, RewardNum = 0;
  int RewardProbability = 0;

  static void Columns(ColumnList<MFreePracticeRewardOne>& columns) {
    using One = MFreePracticeRewardOne;
    columns("id", &One::ID)("reward_table", &One::RewardTable)("reward_type", &One::RewardType);
    columns("reward_id", &One::RewardID)("reward_num", &One::RewardNum);
    columns("reward_rate", &One::RewardProbability);
  }
};

class MFreePracticeReward
    : public KeyedTable<MFreePracticeReward, MFreePracticeRewardOne, &MFreePracticeRewardOne::ID> {
 public:
  using One = MFreePracticeRewardOne;

  std::vector<Row<One>> GetRewardList(int reward_table) const {
    // A table number that no row carries gives an empty list, and the order by ID keeps each drop
    // in a fixed place on the screen.
    return SortedBy(Where([=](const One& one) { return one.RewardTable == reward_table; }), &One::ID);
  }
};

}  // namespace game
