// The particle effects that scripts name.
#pragma once

#include <string>

#include "game/util/Table.h"

namespace game {

// Gives each effect a type and the name of its file. The table is keyed by idx, so that is the
// number a lookup takes.
struct MStoryEffectDataOne {
  int idx = 0;
  int type = 0;
  std::string file_name;

  static void Columns(ColumnList<MStoryEffectDataOne>& columns) {
    columns("idx", &MStoryEffectDataOne::idx)("type", &MStoryEffectDataOne::type);
    columns("file_name", &MStoryEffectDataOne::file_name);
  }
};

class MStoryEffectData
    : public UniqueTable<MStoryEffectData, MStoryEffectDataOne, &MStoryEffectDataOne::idx> {
 public:
  using One = MStoryEffectDataOne;
};

}  // namespace game
