// Offers to ask the guest of the last quest for friendship.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class QuestAfterFriendOrder : public NamePage {
 public:
  static bool IsDue();  // then its callers drive it
};

}  // namespace game
