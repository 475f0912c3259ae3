#pragma once

#include "game/server/DBConnect.h"

namespace game {

struct DBConnect::MyProfileData {
  explicit MyProfileData(const JSON2Object& json);

  int nmlquclcnt = 0, hrdquclcnt = 0;    // quests cleared
  engine::OrderedMap<int, int> Stories;  // how many are open, by character
  int prfcdslid = 0, supcdslid = 0, supascdslid = 0;
  int acvid = 0;
};

}  // namespace game
