// What several skipped runs have brought together.
#pragma once

#include <vector>

#include "game/player/QuestReward.h"

namespace game {

// First cuts each run's experience to what was still missing to the last rank. The rewards of all three stars
// stand in m_Rank1Reward.
QuestReward SumUpRuns(std::vector<QuestReward>& runs, int expToLastRank);

}  // namespace game
