#pragma once

#include <string>

#include "sample/server/Calls.h"

namespace sample {

// A name that the player has typed. Refused when it is empty or longer than the game writes it.
std::string NameIn(const Call& call, const char* key);

}  // namespace sample
