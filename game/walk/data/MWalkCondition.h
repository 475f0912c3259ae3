// Figures that come to a walk, or leave it, with the player's progress.
#pragma once

#include "engine/base/Callable.h"
#include "game/util/Table.h"

namespace game {

struct MWalkConditionOne {
  int spine_id = 0;
  int stage_id = 0;
  int type = 0;                // an MWalkCondition::Type; others say nothing
  int read_main_story_id = 0;  // 0: none
  int clear_quest_id = 0;      // 0: none

  static void Columns(ColumnList<MWalkConditionOne>& columns) {
    using One = MWalkConditionOne;
    columns("spine_id", &One::spine_id)("stage_id", &One::stage_id)("type", &One::type);
    columns("read_main_story_id", &One::read_main_story_id)("clear_quest_id", &One::clear_quest_id);
  }
};

class MWalkCondition : public ListTable<MWalkCondition, MWalkConditionOne> {
 public:
  using One = MWalkConditionOne;
  struct Type {
    static constexpr int Appear = 1, DisAppear = 2;
  };

  // True when no row keeps the figure away.
  bool Check(int stage_id, int spine_id, const Callable<bool(int story_id)>& IsReadMainStory,
             const Callable<bool(int quest_id)>& IsClearMap) const;
};

}  // namespace game
