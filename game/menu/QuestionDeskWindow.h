// Questions and their answers.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class QuestionDeskWindow : public NamePage {
 public:
  bool bTitleMenu = false;  // opened before the game has begun
};

}  // namespace game
