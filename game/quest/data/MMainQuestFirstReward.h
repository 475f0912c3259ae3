// What a node pays once: when it is first cleared, and for each of its stars.
#pragma once

#include "game/util/Table.h"
#include "game/util/TableParts.h"

namespace game {

class MMainQuestArea;

struct MMainQuestFirstRewardOne : RewardBase {
  int quest_id = 0;
  int rank = 0;  // 0: the first clear; 1 to 3: that star

  static void Columns(ColumnList<MMainQuestFirstRewardOne>& columns) {
    RewardBase::Columns(columns);
    columns("quest_id", &MMainQuestFirstRewardOne::quest_id)("rank", &MMainQuestFirstRewardOne::rank);
  }
};

class MMainQuestFirstReward : public GroupedTable<MMainQuestFirstReward, MMainQuestFirstRewardOne,
                                                  &MMainQuestFirstRewardOne::quest_id> {
 public:
  using One = MMainQuestFirstRewardOne;

  // A pickup node has a first clear of its own and shares the stars of its twin.
  std::vector<Row<One>> Get(int quest_id, const MMainQuestArea& nodes) const;
};

}  // namespace game
