/*
 * Names the kinds of instruments under the ids that MInstrumentsOne::type holds, so that several
 * instruments can share one kind.
 */
#pragma once

#include "game/util/Table.h"

namespace game {

struct MInstrumentsTypeOne {
  int id = 0;
  std::string name;

  static void Columns(ColumnList<MInstrumentsTypeOne>& columns) {
    columns("id", &MInstrumentsTypeOne::id)("name", &MInstrumentsTypeOne::name);
  }
};

class MInstrumentsType : public KeyedTable<MInstrumentsType, MInstrumentsTypeOne, &MInstrumentsTypeOne::id> {
 public:
  using One = MInstrumentsTypeOne;
};

}  // namespace game
