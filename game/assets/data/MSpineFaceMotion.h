// The faces of small figures by the numbers that scripts use.
#pragma once

#include <string>

#include "game/util/Table.h"

namespace game {

struct MSpineFaceMotionOne {
  int id = 0;
  std::string motionName;

  static void Columns(ColumnList<MSpineFaceMotionOne>& columns) {
    columns("id", &MSpineFaceMotionOne::id)("motion_name", &MSpineFaceMotionOne::motionName);
  }
};

class MSpineFaceMotion : public KeyedTable<MSpineFaceMotion, MSpineFaceMotionOne, &MSpineFaceMotionOne::id> {
 public:
  using One = MSpineFaceMotionOne;

  std::string GetMotionName(int id) const {  // empty for an unknown one
    const Row<One> row = Get(id);
    return row ? row->motionName : std::string();
  }
};

}  // namespace game
