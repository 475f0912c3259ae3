// Stories of cards that are kept closed.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MCardStoryLockOne {
  int id = 0;
  int story_id = 0;

  static void Columns(ColumnList<MCardStoryLockOne>& columns) {
    columns("id", &MCardStoryLockOne::id)("story_id", &MCardStoryLockOne::story_id);
  }
};

class MCardStoryLock : public KeyedTable<MCardStoryLock, MCardStoryLockOne, &MCardStoryLockOne::story_id> {
 public:
  using One = MCardStoryLockOne;
};

}  // namespace game
