// Thanks for the help that the player's card has given to others.
#pragma once

#include "game/frame/NamePage.h"
#include "game/server/calls/FriendCalls.h"

namespace game {

class FriendBonusWindow : public NamePage {
 public:
  int PlayedCount = 0;
  int BonusRank = 0;
  int FriendPoint = 0;
  std::vector<DBConnect::FriendRewardData::GiftData> Gifts;
};

}  // namespace game
