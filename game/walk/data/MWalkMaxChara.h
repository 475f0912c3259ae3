// How many figures a walk shows in each half.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MWalkMaxCharaOne {
  int id = 0;
  int chapter = 0;        // the stage
  int min = 0, max1 = 0;  // any number between, both included
  int max2 = 0;           // of these at most so many characters

  static void Columns(ColumnList<MWalkMaxCharaOne>& columns) {
    using One = MWalkMaxCharaOne;
    columns("id", &One::id)("chapter", &One::chapter)("min", &One::min)("max1", &One::max1)("max2",
                                                                                            &One::max2);
  }
};

class MWalkMaxChara : public KeyedTable<MWalkMaxChara, MWalkMaxCharaOne, &MWalkMaxCharaOne::id> {
 public:
  using One = MWalkMaxCharaOne;

  Row<One> GetChapter(int chapter) const {
    return First([=](const One& one) { return one.chapter == chapter; });
  }
};

}  // namespace game
