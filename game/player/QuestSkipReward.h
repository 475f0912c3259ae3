// What the last skip of a quest has brought, for the screen that shows it.
#pragma once

#include <vector>

#include "game/player/QuestReward.h"

namespace game {

class QuestSkipReward : public QuestGains {
 public:
  int m_BeforePlayerLv = 0, m_BeforePlayerExp = 0;
  std::vector<QuestReward> m_Reward;  // one for each play
  int m_TotalPlayerExp = 0;           // as it was shown; outlives Reset

  void Reset();
  void LoadDB(const JSON2Object& json);  // of the selected quest
};

}  // namespace game
