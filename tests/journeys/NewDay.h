// For journeys over five in the morning, when a new day of the game begins.
#pragma once

#include "engine/pilot/Journey.h"

namespace game {

constexpr int TEN_MINUTES = 600;
constexpr std::int64_t BEFORE_FIVE = engine::pilot::Journey::START + 21 * 3600 - TEN_MINUTES;

}  // namespace game
