// Congratulates the player on a higher rank.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class PlayerRankUpDialog : public NamePage {
 public:
  void SetPlayerRank(int beforePlayerRank, int afterPlayerRank) {}
  bool IsFullScreen() const override { return false; }
};

}  // namespace game
