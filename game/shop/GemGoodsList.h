#pragma once

#include <vector>

#include "engine/base/Step.h"

namespace game {

// Asks what the jewel shop sells, how often the player has bought it, and when each rank was reached.
engine::Step FetchGemGoodsList(std::vector<int>* recommended = nullptr);

// The same for what is sold for real money. There may be nothing.
engine::Step FetchGemLineUp();

// Asks which posters the player owns, unless that is known.
engine::Step FetchPostersOnce();

}  // namespace game
