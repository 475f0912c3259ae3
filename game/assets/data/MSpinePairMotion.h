// The face that belongs to a motion. Motions that are not listed go with face 0.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MSpinePairMotionOne {
  int motion_id = 0;
  int face_id = 0;

  static void Columns(ColumnList<MSpinePairMotionOne>& columns) {
    columns("motion_id", &MSpinePairMotionOne::motion_id)("face_id", &MSpinePairMotionOne::face_id);
  }
};

class MSpinePairMotion
    : public KeyedTable<MSpinePairMotion, MSpinePairMotionOne, &MSpinePairMotionOne::motion_id> {
 public:
  using One = MSpinePairMotionOne;

  bool IsFaceMotion(int key) const { return dict.Contains(key); }
  int Exchange(int key) const {
    const Row<One> row = Get(key);
    return row ? row->face_id : 0;
  }
};

}  // namespace game
