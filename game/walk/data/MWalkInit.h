// The spots on which figures stand.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MWalkInitOne {
  int id = 0;
  int chapter = 0;  // the stage; 0: every walk has the spot
  int pos_x = 0, pos_y = 0;
  int location = 0;  // 1: in the left half, 2: in the right one, 0: the heroine's spot in both

  static void Columns(ColumnList<MWalkInitOne>& columns) {
    using One = MWalkInitOne;
    columns("id", &One::id)("chapter", &One::chapter)("pos_x", &One::pos_x)("pos_y", &One::pos_y);
    columns("location", &One::location);
  }
};

class MWalkInit : public KeyedTable<MWalkInit, MWalkInitOne, &MWalkInitOne::id> {
 public:
  using One = MWalkInitOne;

  // Figures are handed out by their places in this list.
  std::vector<Row<One>> GetChapterList(int chapter) const {
    return Where([=](const One& one) { return one.chapter == chapter || one.chapter == 0; });
  }
};

}  // namespace game
