#pragma once

#include "game/server/DBConnect.h"

namespace game {

struct DBConnect::GrowCardsSend {
  struct SpendItems {
    int itemID = 0;
    int itemQty = 0;
  };
  int baseSlotID = 0;
  List<SpendItems> spendItems;
  int spendMoney = 0;
  int gainExp = 0;
};

struct DBConnect::LimitOverCardSend {
  int baseSlotID = 0;
  List<ConnectItem> spendItems;
  int limitOver = 0;  // steps to add
  int spendMoney = 0;
};

struct DBConnect::OpenCardPanelsSend {
  int cardSlot = 0;
  List<int> panelIDs;
  int useMoney = 0;
  engine::OrderedMap<int, int> useItems;  // how many, by item

  void Write(JSON2Object& body) const;
};

struct DBConnect::LimitOverCardReceive {
  explicit LimitOverCardReceive(const JSON2Object& json);

  int Bp = 0;  // the player's money now
  int bflmov = 0, aflmov = 0;
  List<ConnectItem> spendItems;  // how many are left
};

struct DBConnect::CardUseTrustUpItemData {
  explicit CardUseTrustUpItemData(const JSON2Object& json);

  int tlv = 0, texp = 0;  // of the card, now
  int fgem = 0;
  List<int> item_id, item_qty;
  List<int> unlockedStories_type, unlockedStories_id;
  List<int> unlockedVoiceIDs;
  List<int> rcvcrtstrwdids;  // rewards of the character that came with it
};

// Whether each is open, by id.
struct DBConnect::TrustRewardData {
  explicit TrustRewardData(const JSON2Object& json);

  engine::OrderedMap<int, int> storyList, voiceList, rewardList;
};

struct DBConnect::GiveCakeReceive {
  explicit GiveCakeReceive(const JSON2Object& json);

  engine::OrderedMap<int, int> givenCakes;  // how many of each were ever given
  engine::OrderedMap<int, int> afterItems;  // how many are left
};

}  // namespace game
