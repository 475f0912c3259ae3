// Offers to drop all downloaded files when there is no room for new ones. It always ends in the title.
#pragma once

#include "game/frame/SubScene.h"

namespace game {

class CacheClearDialog : public SubScene {
 public:
  Step Drive() override { return MainStep(); }
  Step MainStep();
};

}  // namespace game
