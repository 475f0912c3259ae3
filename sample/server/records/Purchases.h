// What a player has taken from the kiosk.
#pragma once

#include <map>

#include "sample/server/Days.h"

namespace sample {

struct Purchases {
  std::map<int, Count> goods;   // for jewels and coins
  std::map<int, Count> trades;  // for items

  void Fields(auto field) {
    field("goods", goods);
    field("trades", trades);
  }
};

}  // namespace sample
