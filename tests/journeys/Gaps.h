#pragma once

#include <string>
#include <vector>

namespace game {

// What the log has told, since the last call, of an exception or of something that is missing; without the
// lines that hold one of the `spared` words.
std::vector<std::string> LoggedGaps(const std::vector<std::string>& spared = {});

}  // namespace game
