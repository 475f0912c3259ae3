// Asks for the year and month of birth.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class AgeCheckDialog : public NamePage {
 public:
  int ResultYear = 0, ResultMon = 0;  // 0 when the player has not answered
  bool IsFullScreen() const override { return false; }
};

}  // namespace game
