// Which sound goes on for ever after another has led into it.
#pragma once

#include <string>
#include <string_view>

#include "game/util/Table.h"

namespace game {

struct MSoundLoopOne {
  std::string intro;  // the name that callers use
  std::string loop;

  static void Columns(ColumnList<MSoundLoopOne>& columns) {
    columns("intro", &MSoundLoopOne::intro)("loop", &MSoundLoopOne::loop);
  }
};

class MSoundLoop : public KeyedTable<MSoundLoop, MSoundLoopOne, &MSoundLoopOne::intro> {
 public:
  using One = MSoundLoopOne;

  std::string GetLoop(std::string_view intro) const {  // empty for a sound that plays once
    const Row<One>* row = dict.Find(intro);
    return row ? (*row)->loop : std::string();
  }
};

}  // namespace game
