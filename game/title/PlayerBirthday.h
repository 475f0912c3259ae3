// The player's birthday: a cake, and whom to spend it with.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class PlayerBirthday : public NamePage {
 public:
  bool m_First = false;  // of this year
};

}  // namespace game
