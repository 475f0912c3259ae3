#pragma once

#include "game/server/calls/Rewards.h"
#include "game/util/Date.h"

namespace game {

struct DBConnect::GachaHistorys {
  explicit GachaHistorys(const JSON2Object& one);

  int gchgdsid = 0;
  std::int64_t dt = 0;  // unix seconds
  List<Drops> drops;
  Date date;
};

// The points towards a card of one's choice; each gacha has its own.
struct DBConnect::Ceilpts {
  explicit Ceilpts(const JSON2Object& json);

  List<int> gchid, pt;
};

// Points of gachas that have ended, turned into money.
struct GachaConvs {
  struct One {
    int gchid = 0;
    int pt = 0;
    int mny = 0;
  };
  explicit GachaConvs(const JSON2Object& json);

  std::vector<One> list;
  int after_mny = 0;  // the player's money now
};

}  // namespace game
