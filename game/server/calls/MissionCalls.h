#pragma once

#include "game/server/calls/GiftCalls.h"
#include "game/server/calls/Rewards.h"

namespace game {

struct DBConnect::Mission {
  int miid = 0;
  int type = 0;  // a MISSION_TYPE
  int prg = 0;
  int stat = 0;  // a MISSION_STATE
  int rest = 0;  // seconds left when the reply was written

  Mission() = default;
  explicit Mission(const JSON2Object& one);
};

// The reply to the collecting of rewards: new totals, and what is new.
struct DBConnect::MissionReceive {
  using Gift = SendReceiveGifts;
  struct Item {
    int id = 0;
    int qty = 0;
  };
  explicit MissionReceive(const JSON2Object& json);

  List<int> Received;
  List<int> Unreceive;  // the player has no room for them
  int mny = 0, fgem = 0, frpt = 0;
  int stsc = 0;            // the LP ...
  std::int64_t stscu = 0;  // ... and its time, as UserData::UpdateStamina reads them
  List<Gift> Gifts;
  List<Item> Items;
  List<TotalItem> TotalList;
  List<int> AchievementIDs;
  List<int> musicIDs;
  List<std::pair<int, int>> Storys;  // kind and id
  List<Mission> missionList;
  int missionCount = 0;  // rewards that wait
  List<int> avatarIDs;
  List<int> EvtPtRwdIds;
};

struct DBConnect::AchievementData {
  explicit AchievementData(const JSON2Object& one);
  explicit AchievementData(int id) : acvid(id), isGet(true) {}  // one that was won just now

  int acvid = 0;
  bool isGet = false;
  bool isNew = false;
  int progress = 0;
};

}  // namespace game
