// What the last skip of a quest has brought, for the screen that shows it.
#pragma once

#include <vector>

#include "game/player/QuestReward.h"

namespace game {

class QuestSkipReward {
 public:
  int m_BeforePlayerLv = 0, m_BeforePlayerExp = 0;
  std::vector<QuestReward> m_Reward;  // one for each play
  int m_TotalPlayerExp = 0;           // as it was shown; outlives Reset
  std::vector<int> m_EventReward;
  int m_EvtPtUpCard = 0, m_EvtPtUpBoss = 0;
  int m_CardExp = 0, m_CardTrust = 0, m_BgmExp = 0;
  int m_InfCardExp = 0, m_InfCardTrust = 0, m_InfBgmExp = 0;  // the part that passive skills have added

  void Reset();
  void LoadDB(const JSON2Object& json);  // of the selected quest
};

}  // namespace game
