// The menu hub.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class MenuTop : public NameTab {
 public:
  bool m_GoTitle = false;  // the player wants to go back to the title
};

}  // namespace game
