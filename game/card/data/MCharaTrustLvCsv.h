// The levels of trust in a character, who gathers the trust in all of their cards.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MCharaTrustLvCsvOne {
  int lv = 0;
  int next = 0;

  static void Columns(ColumnList<MCharaTrustLvCsvOne>& columns) {
    columns("id", &MCharaTrustLvCsvOne::lv)("next", &MCharaTrustLvCsvOne::next);
  }
};

class MCharaTrustLvCsv : public KeyedTable<MCharaTrustLvCsv, MCharaTrustLvCsvOne, &MCharaTrustLvCsvOne::lv> {
 public:
  using One = MCharaTrustLvCsvOne;

  int GetLv(int val) const;
  int GetRemainingExp(int val) const;  // what lies beyond the level reached
  int GetNextVal(int next_lv) const;   // the step alone
};

}  // namespace game
