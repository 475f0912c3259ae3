#pragma once

#include <vector>

#include "game/quest/data/MMainQuest.h"
#include "game/quest/data/MMainQuestArea.h"

namespace game {

// The nodes to clear, in order, to reach a node and clear it too. None for one that the tables lack.
std::vector<int> CheckQuestRoot(int quest_id, const MMainQuest& stages, const MMainQuestArea& nodes);

}  // namespace game
