// The preview films of a draw.
#pragma once

#include <vector>

#include "game/frame/NamePage.h"

namespace game {

class GachaMovie : public NamePage {
 public:
  std::vector<int> movie_ids;
};

}  // namespace game
