// Where everybody stands for the bow: 1 is the heroine's place, the members of the deck follow from 2.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MConcertBowCharaOne {
  int id = 0;
  float x = 0, y = 0;

  static void Columns(ColumnList<MConcertBowCharaOne>& columns) {
    using One = MConcertBowCharaOne;
    columns("id", &One::id)("x", &One::x)("y", &One::y);
  }
};

class MConcertBowChara : public KeyedTable<MConcertBowChara, MConcertBowCharaOne, &MConcertBowCharaOne::id> {
 public:
  using One = MConcertBowCharaOne;
};

}  // namespace game
