#pragma once

#include "engine/base/Step.h"

namespace game {

// Asks what the jewel shop sells, how often the player has bought it, and when each rank was reached.
engine::Step FetchGemGoodsList();

}  // namespace game
