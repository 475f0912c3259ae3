// The one door to real money. No payment service comes with the game, so packs of jewels and passes are shown
// but not sold; a platform that has a store enters it here.
#pragma once

#include <functional>
#include <string>

#include "engine/base/Step.h"

namespace game::Payment {

// Sells a product, brings the player's state up to date, and tells whether that has changed.
inline std::function<engine::StepOf<bool>(std::string product_id)> Service;

// Without a service the player is told so.
engine::StepOf<bool> Buy(std::string product_id);

}  // namespace game::Payment
