// Pages that explain a part of the game.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class HowToPlay2 : public NamePage {
 public:
  int m_PatternID = 0;
};

}  // namespace game
