// What a player can pay for draws with.
#pragma once

#include "engine/base/Callable.h"

namespace game {

struct GachaPurse {
  int payment = 0;  // paid jewels
  int coin = 0;     // all jewels
  int friendPoint = 0;
  engine::Callable<int(int item_id)> HaveItemNum;
};

}  // namespace game
