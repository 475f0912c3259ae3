// For the tools that win nodes without playing them.
#pragma once

#include "engine/base/Step.h"
#include "game/quest/data/MMainQuestArea.h"

namespace game {

// The call that starts a node with the current deck, whose gaps the recommendation fills. It selects the node
// and its piece, under which the reply to the finish is filed.
engine::Step StartUnplayed(const MMainQuestArea::One& area);

}  // namespace game
