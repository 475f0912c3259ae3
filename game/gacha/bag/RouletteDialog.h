// A lucky bag.
#pragma once

#include <vector>

#include "game/frame/NamePage.h"

namespace game {

class RouletteDialog : public NamePage {
 public:
  void SetItemGacha(int item_gacha_id) {}
};

}  // namespace game
