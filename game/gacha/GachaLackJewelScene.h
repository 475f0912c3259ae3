// Tells that the jewels do not suffice and offers to buy some. m_CommonStatus says where the player wants to
// go.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class GachaLackJewelScene : public NamePage {
 public:
  void SetVal(int before, int after, bool isBlur);
  bool IsFullScreen() const override { return false; }

 private:
  int m_Before = 0, m_After = 0;
  bool m_IsBlur = false;
};

}  // namespace game
