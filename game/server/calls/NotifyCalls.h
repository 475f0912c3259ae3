#pragma once

#include "game/server/DBConnect.h"

namespace game {

struct DBConnect::SetNotifyTokenSend {
  std::string token;
};

// What the player wants to be told about while the game is closed; above 0: yes.
struct DBConnect::NotifyData {
  explicit NotifyData(const JSON2Object& json);

  int stamina = 0, gacha = 0, practice = 0, night = 0;
};

}  // namespace game
