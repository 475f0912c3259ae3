// How far down the lists of stories were left.
#pragma once

#include "engine/base/OrderedMap.h"

namespace game {

struct ScrollSave {
  static constexpr int STORY_MAIN = 1, STORY_CHARA = 2, STORY_CARD = 3;

  engine::OrderedMap<int, float> scr;  // 1 is the top

  void setVal(int kind, float position) { scr.Set(kind, position); }
  float getVal(int kind) const { return scr.Get(kind, 1.0f); }
};

}  // namespace game
