// Who can be met on walks, and what they carry.
#pragma once

#include <vector>

#include "engine/base/Callable.h"
#include "game/util/Table.h"

namespace game {

struct MWalkCharaSetOne {
  int id = 0;        // of the character
  int spine_id = 0;  // the small figure
  int fan = 0;       // how much of the stage must be won over, in per cent, before the item is handed out
  int item_id = 0;   // 0: none
  int num = 0;
  int costume = 0;
  int instrument = 0;         // the part of the music that the figure plays
  OrderedMap<int, bool> map;  // by stage
  std::vector<int> motion;    // up to two; from 2001 on the figure plays its instrument
  std::vector<int> repeat;    // of each motion
  int quest_stage_id = 0;

  static void Columns(ColumnList<MWalkCharaSetOne>& columns);
  void Finish(const CsvLeader& file, int row);
};

class MWalkCharaSet : public KeyedTable<MWalkCharaSet, MWalkCharaSetOne, &MWalkCharaSetOne::id> {
 public:
  using One = MWalkCharaSetOne;

  // Those on a stage's walk whose conditions the player meets.
  std::vector<Row<One>> GetCharaSet(
      int stage_id, const Callable<bool(int stage_id, int spine_id)>& CheckWalkCondition) const;
};

}  // namespace game
