#pragma once

#include "game/server/DBConnect.h"
#include "game/util/Date.h"

namespace game {

struct DBConnect::GetEventRankingListOne {
  struct One {
    explicit One(const JSON2Object& one);

    int plc = 0;
    int pt = 0;
    std::string name;
    int rnk = 0;
    int cdid = 0, cdthmnum = 0;
    bool self = false;  // this player
  };
  explicit GetEventRankingListOne(const JSON2Object& json);

  bool exist = false;  // the places have been counted
  bool fix = false;    // and will not change any more
  Date dt;             // when they were counted, by the calendar clock
  List<One> rankingList;
};

}  // namespace game
