// The card that an event gives.
#pragma once

#include "game/event/data/MEventList.h"
#include "game/frame/NamePage.h"

namespace game {

class RewardCardDialog : public NamePage {
 public:
  void SetEvent(Row<MEventList::One>) {}
};

}  // namespace game
