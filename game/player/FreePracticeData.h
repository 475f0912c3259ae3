// The player's free practice, as the server tells it.
#pragma once

#include <optional>

#include "engine/base/OrderedMap.h"
#include "game/util/Date.h"
#include "game/util/JSON2.h"

namespace game {

class FreePracticeData {
 public:
  static FreePracticeData* Get();  // made at the first use

  int Status = 0;  // 0 idle, 1 running, 2 ended
  std::optional<Date> StartDate, EndDate;

  bool IsWorking() const;
  bool IsEnded() const;
  int LeftTime() const;  // in seconds; below 0 when the end has passed

  void LoadFreePracticeCampaignDB(const JSON2Object& reply);
  void UpdateCampaignAvatars();

  struct CharaStatusRecord {
    int Level = 1, Exp = 0, MaxLevel = 1;
  };
  engine::OrderedMap<int, CharaStatusRecord> m_CharaStatus;  // by character

  // False for a character who has not practised yet, with the values of the first level.
  bool GetCharaStatus(int charaID, int& level, int& exp, int& maxLevel) const;
};

}  // namespace game
