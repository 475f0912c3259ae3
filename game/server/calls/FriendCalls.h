#pragma once

#include "game/server/calls/GiftCalls.h"

namespace game {

// Another player in a list. The number of a card's picture is 2 when it shows the card in full bloom.
struct DBConnect::FriendData {
  // The date key tells since when the player is in this list; lists without one leave it empty.
  FriendData(const JSON2Object& one, std::string_view date_key);

  std::string showID;
  std::string name;
  int rnk = 0;
  List<int> acvids;  // titles
  int cdid = 0, cdlv = 0, cdthmnum = 0;
  int supcdid = 0, supcdlv = 0, supcdthmnum = 0;
  int supascdid = 0, supascdlv = 0;
  int supPerf = 0;      // how strong the supporting card is
  std::int64_t dt = 0;  // the last sign-in, unix seconds
  std::int64_t cusdt = 0;
  int nwfrapp = 0;  // above 0: new in the list
};

struct DBConnect::FriendDetail {
  struct CharaStories {
    int id = 0;
    int opncnt = 0;
  };
  explicit FriendDetail(const JSON2Object& json);

  int nmlquclcnt = 0, hrdquclcnt = 0;  // quests cleared
  List<CharaStories> CharaProgress;
  int prfcdid = 0, prfcdlv = 0, prfcdthmnum = 0;
  int supcdid = 0, supcdlv = 0, supcdthmnum = 0;
  int supascdid = 0, supascdlv = 0;
  int avid = 0;
};

// Thanks for the help that the player's card has given to others.
struct DBConnect::FriendRewardData {
  using GiftData = SendReceiveGifts;
  explicit FriendRewardData(const JSON2Object& json);

  int first = 0;   // 1: not shown yet
  int supcnt = 0;  // how often it helped
  int rnk = 0;
  int frpt = 0, affrpt = 0;
  List<GiftData> gifts;
};

}  // namespace game
