// How far each sign of feeling hangs from the point that its person keeps for signs.
#pragma once

#include "engine/base/Geometry.h"
#include "game/util/Table.h"

namespace game {

struct MStoryEmoconDataOne {
  int emoconID_ = 0;
  float posX_ = 0, posY_ = 0;

  static void Columns(ColumnList<MStoryEmoconDataOne>& columns) {
    using One = MStoryEmoconDataOne;
    columns("id", &One::emoconID_)("pos_x", &One::posX_)("pos_y", &One::posY_);
  }
};

class MStoryEmoconData
    : public KeyedTable<MStoryEmoconData, MStoryEmoconDataOne, &MStoryEmoconDataOne::emoconID_> {
 public:
  using One = MStoryEmoconDataOne;

  engine::Vec3 GetPos(int emocon_id) const {
    const Row<One> row = Get(emocon_id);
    return row ? engine::Vec3(row->posX_, row->posY_, 0) : engine::Vec3(0);
  }
};

}  // namespace game
