#pragma once

#include "game/server/DBConnect.h"

namespace game {

// A present as the server tells of it.
struct DBConnect::SendReceiveGifts {
  explicit SendReceiveGifts(const JSON2Object& one);

  int slid = 0;  // its place in the present box
  int type = 0;
  int itid = 0, itqty = 0;
  std::string cmt;
  std::int64_t lmdt = 0;  // the last moment to take it, unix seconds
};

struct DBConnect::SendReceiveItem {
  int id = 0;
  int qty = 0;
};

struct DBConnect::SendReceiveCmus {
  int crid = 0;
  int cmu = 0;
};

// A reward inside a story that the server has given before.
struct DBConnect::ReceiveProcessed {
  std::string subevt;
  int rwdid = 0;
};

}  // namespace game
