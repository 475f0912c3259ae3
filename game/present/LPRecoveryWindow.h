// Restores LP with drinks or jewels. m_CommonStatus says where the player wants to go.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class LPRecoveryWindow : public NamePage {
 public:
  bool IsFullScreen() const override { return false; }
};

}  // namespace game
