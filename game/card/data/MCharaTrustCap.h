// How far trust in a character counts towards presents.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MCharaTrustCapOne {
  int id = 0;
  int chara_id = 0;
  int trust_lv_cap = 0;  // 0: no cap

  static void Columns(ColumnList<MCharaTrustCapOne>& columns) {
    using One = MCharaTrustCapOne;
    columns("id", &One::id)("chara_id", &One::chara_id)("trust_lv_cap", &One::trust_lv_cap);
  }
};

class MCharaTrustCap : public KeyedTable<MCharaTrustCap, MCharaTrustCapOne, &MCharaTrustCapOne::id> {
 public:
  using One = MCharaTrustCapOne;
  static constexpr int NO_CAP = 0xFFFFFF;

  int getCap(int chara_id) const {  // by the character's first row
    for (const auto& [id, one] : dict) {
      if (one->chara_id == chara_id) return one->trust_lv_cap != 0 ? one->trust_lv_cap : NO_CAP;
    }
    return NO_CAP;
  }
};

}  // namespace game
