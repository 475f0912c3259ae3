// Events come back season by season, under the same numbers.
#pragma once

#include <cstdint>

#include "sample/server/Days.h"
#include "sample/server/Players.h"
#include "sample/server/Turn.h"

namespace sample {

// The game is younger than 2020: a clock that shows an earlier day has not been set since its battery was
// empty.
constexpr bool IsClockSet(std::int64_t today) {
  return today >= GameDay(1'577'836'800);
}

// The season in which the players were left; it may be long over. A world without one begins it today.
std::int64_t LastSeason(const Players& players, std::int64_t today);

// Pays what the season's events still owe the player and forgets how she stood in them. What she owns, has
// read and has cleared stays.
void EndSeason(const Turn& turn);

}  // namespace sample
