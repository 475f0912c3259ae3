// Events come back season by season, under the same numbers.
#pragma once

#include <cstdint>

#include "sample/server/Players.h"
#include "sample/server/Turn.h"

namespace sample {

// The season in which the players were left; it may be long over. A world without one begins it today.
std::int64_t LastSeason(const Players& players, std::int64_t today);

// Pays what the season's events still owe the player and forgets how she stood in them. What she owns, has
// read and has cleared stays.
void EndSeason(const Turn& turn);

}  // namespace sample
