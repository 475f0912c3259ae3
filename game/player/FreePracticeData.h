// The player's free practice, as the server tells it.
#pragma once

#include "engine/base/OrderedMap.h"

namespace game {

class FreePracticeData {
 public:
  static FreePracticeData* Get();  // made at the first use

  struct CharaStatusRecord {
    int Level = 1, Exp = 0, MaxLevel = 1;
  };
  engine::OrderedMap<int, CharaStatusRecord> m_CharaStatus;  // by character

  // False for a character who has not practised yet, with the values of the first level.
  bool GetCharaStatus(int charaID, int& level, int& exp, int& maxLevel) const;
};

}  // namespace game
