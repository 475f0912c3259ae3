#pragma once

#include "game/server/DBConnect.h"

namespace game {

// An item or a skill item, and how many the player is to hold.
struct DBConnect::DebugItem {
  int itemID = 0;
  int itemQty = 0;
};

struct DBConnect::DebugGifts {
  int type = 0;  // an ItemType
  int itemID = 0;
  int itemQty = 0;
  std::string comment;
};

struct DBConnect::DebugAddTrustLevelData {
  explicit DebugAddTrustLevelData(const JSON2Object& json);

  Amounts tlvs, texps;  // by slot
  int fgem = 0;
  Amounts items;
  List<int> unlockedStoriesType, unlockedStoriesID;  // side by side
  List<int> unlockedVoiceIDs;
  List<int> rcvcrtstrwdids;
};

}  // namespace game
