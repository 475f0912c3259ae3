// Offers to fetch all data at once, before the game goes on.
#pragma once

#include "game/frame/SubScene.h"

namespace game {

class StartDLCheck : public SubScene {
 public:
  Step Drive() override;
};

}  // namespace game
