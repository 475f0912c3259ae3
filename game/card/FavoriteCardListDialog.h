// Chooses the card for a place on the home screen.
#pragma once

#include <vector>

#include "game/frame/NamePage.h"

namespace game {

class FavoriteCardListDialog : public NamePage {
 public:
  int SettingCardSlot = -1;        // who stands there now
  std::vector<int> DeckCardSlots;  // who stands anywhere
  bool isSetRemoveFlag = false;    // offers to leave the place empty

  // What was chosen, if anything.
  int OutputCardSlot = -1, OutputCardID = 0;
  bool setEmptyFlag = false;
};

}  // namespace game
