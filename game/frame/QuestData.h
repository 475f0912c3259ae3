// What every quest rests on: the player's record of the nodes, cards, pieces and the campaigns. A new day,
// which begins at five, brings other free stops and new runs.
#pragma once

#include "engine/base/Step.h"

namespace game {

// Asks the server for what is missing or stale. True when there was any.
engine::StepOf<bool> FetchQuestData();

}  // namespace game
