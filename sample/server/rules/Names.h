#pragma once

#include <string>

#include "sample/server/Calls.h"

namespace sample {

// A name that the player has typed: their own in "name", else one of the heroine's. Refused when it is empty,
// longer than the game writes it, holds signs that no name may hold, or sounds like the staff.
std::string NameIn(const Call& call, const char* key);

}  // namespace sample
