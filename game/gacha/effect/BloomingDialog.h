// The cards that have bloomed when presents were received.
#pragma once

#include <vector>

#include "game/frame/NamePage.h"
#include "game/player/ReceivedGifts.h"

namespace game {

class BloomingDialog : public NamePage {
 public:
  void SetBloomingList(const DialogDrawList& bloomingLists) {}
};

}  // namespace game
