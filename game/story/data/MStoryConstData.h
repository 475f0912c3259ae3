// The names that the heroine has when the player keeps those that are proposed. Recorded lines use them.
#pragma once

#include <string>

namespace game {

struct MStoryConstData {
  static std::string DEFAULT_HEROINE_FAMIRY_NAME();
  static std::string DEFAULT_HEROINE_NAME();
  static bool CheckDefaultName();  // whether the player has kept them
};

}  // namespace game
