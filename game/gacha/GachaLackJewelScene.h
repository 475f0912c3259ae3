// Tells that the jewels do not suffice and offers to buy some. m_CommonStatus says where the player wants to
// go.
#pragma once

#include "game/ui/DialogScene.h"

namespace game {

class GachaLackJewelScene : public DialogScene {
 public:
  void SetVal(int val1, int val2, bool isBlur);  // the jewels before and after; it always blurs
  Step Drive() override;

 private:
  int beforeVal = 0, afterVal = 0;
};

}  // namespace game
