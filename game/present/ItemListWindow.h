// Everything that the player holds.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class ItemListWindow : public NamePage {
 public:
  Step Drive() override;
};

}  // namespace game
