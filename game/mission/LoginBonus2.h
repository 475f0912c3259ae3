// Gifts for coming back, those that wait to be shown.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class LoginBonus2 : public NamePage {
 public:
  Step Drive() override;
};

}  // namespace game
