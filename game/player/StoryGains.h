// What reading a story has brought, for the dialogs that follow it.
#pragma once

#include <vector>

#include "engine/base/OrderedMap.h"
#include "game/server/calls/StoryCalls.h"

namespace game {

struct StoryGains {
  // Takes the server's reply over into the player's state, and marks the story as read.
  static StoryGains Take(const JSON2Object& json, int storyType, int storyID);
  static engine::OrderedMap<int, int> Sum(const std::vector<DBConnect::SendRewardItem>& rewards);  // by item

  // The test stage is not known to the server, so its story is marked as read and pays its cards here.
  void AddTestRewards(int storyType, int storyID);

  int jewels = 0;
  std::vector<int> avatars;
  std::vector<int> cards;  // each once
};

}  // namespace game
