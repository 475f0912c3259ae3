/*
 * Holds the instruments that cards refer to by id, each with its type.
 */
#pragma once

#include "game/util/Table.h"

namespace game {

struct MInstrumentsOne {
  int id = 0;
  std::string name;
  int type = 0;  // of MInstrumentsType
  int range = 0;
  int harmony = 0;

  static void Columns(ColumnList<MInstrumentsOne>& columns) {
    columns("id", &MInstrumentsOne::id)("name", &MInstrumentsOne::name)("type", &MInstrumentsOne::type);
    columns("range", &MInstrumentsOne::range)("harmony", &MInstrumentsOne::harmony);
  }
};

// MCardOne::InstrumentsType looks up a card's instrument here to get from the card to the
// instrument's type.
class MInstruments : public KeyedTable<MInstruments, MInstrumentsOne, &MInstrumentsOne::id> {
 public:
  using One = MInstrumentsOne;
};

}  // namespace game
