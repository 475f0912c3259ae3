// All that the opened panels of a card add to it.
#pragma once

#include "game/card/data/MSkillRoad.h"

namespace game {

struct SkillRoadStatus {
  int LimitLv = 0;
  int LimitTrust = 0;
  int Melody = 0, Rhythm = 0, Harmony = 0;
  int ActiveSkillLv = 1, PassiveSkillLv = 1, ConcertSkillLv = 1;
  int SkillSlot = 0;
  bool imageChange = false;

  void Reset() { *this = {}; }
  void Update(const Row<MSkillRoad>& mSkillRoad, const std::vector<int>& unLockSkillRoad);
};

}  // namespace game
