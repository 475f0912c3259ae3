// Check values that go with a player's id at the store's game service. Client and server make them alike.
#pragma once

#include <string>

#include "game/util/Texts.h"

namespace game::LinkChecks {

inline constexpr int PLAY_GAME = 30;  // the kind of link

inline std::string OfLink(const std::string& id, int key) {
  return Util::GetMD5HashString(id + ":" + std::to_string(key));
}
inline std::string OfInfo(const std::string& id) {
  return Util::GetMD5HashString(id + "@ring");
}
inline std::string OfRestore(const std::string& id, const std::string& publicKey) {
  return Util::GetMD5HashString(id + ":" + publicKey);
}

}  // namespace game::LinkChecks
