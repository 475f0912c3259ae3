/*
 * Finds the system's level as the rest of the first blank-separated word that begins with "API-":
 * "API-33" gives "33".
 */
#include "game/util/Versions.h"

#include "engine/device/Device.h"

namespace game {

std::string Util::GetOperatingVersion() {
  constexpr std::string_view MARK = "API-";
  for (const std::string& word : Split(device::Facts().system, " ")) {
    if (word.starts_with(MARK)) return word.substr(MARK.size());
  }
  return "undefined";
}

std::string Util::GetVersion() {
  return device::Facts().version;
}

}  // namespace game
