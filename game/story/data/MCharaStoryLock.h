// Stories of characters that are kept closed.
#pragma once

#include "game/util/Table.h"

namespace game {

// Ties a row id to a story id. The table is keyed by the story, so a lookup takes the story's
// number and not the row's.
struct MCharaStoryLockOne {
  int id = 0;
  int story_id = 0;

  static void Columns(ColumnList<MCharaStoryLockOne>& columns) {
    columns("id", &MCharaStoryLockOne::id)("story_id", &MCharaStoryLockOne::story_id);
  }
};

class MCharaStoryLock
    : public KeyedTable<MCharaStoryLock, MCharaStoryLockOne, &MCharaStoryLockOne::story_id> {
 public:
  using One = MCharaStoryLockOne;
};

}  // namespace game
