#pragma once

#include "game/frame/NamePage.h"

namespace game {

class TitleMenuWindow : public NamePage {
 public:
  bool bUserLogin = false;  // the account has changed, so the title signs in again
};

}  // namespace game
