// The player's settings.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class OptionMenu : public NamePage {
 public:
  bool m_isTitleBack = false;  // downloaded files have changed, so the title follows
};

}  // namespace game
