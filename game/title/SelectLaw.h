// The pages of law.
#pragma once

#include <string>

#include "game/frame/NamePage.h"

namespace game {

class SelectLaw : public NamePage {
 public:
  std::string Title;
};

}  // namespace game
