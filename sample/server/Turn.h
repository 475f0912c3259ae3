// What every rule of the game works on: the tables, a player and the time.
#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>

#include "sample/server/Player.h"
#include "sample/server/Tables.h"

namespace sample {

struct Turn {
  const Tables& tables;
  Player& me;
  std::int64_t now;
};

// Results that the client knows.
enum ResultCode {
  OK = 0,
  INVALID_SESSION = 1,
  MAINTENANCE = 2,
  FORBIDDEN_WORD = 21,
  USER_IS_OLD_DATA = 12001,  // the account lives on another device now
  USER_IS_NOT_FOUND = 12002,
  ALREADY_FRIENDS = 16002,
  ALREADY_ASKED = 16003,
  OWN_FRIENDS_FULL = 16004,
  OTHERS_FRIENDS_FULL = 16005,
  NOT_ASKED = 16006,
  NOT_ASKING = 16007,
  NOT_FRIENDS = 16008,
  FRIEND_IS_ONESELF = 16009,
  WRONG_MIGRATION_CODE = 18000,
  INVALID_INPUT = 30000,
  WRONG_SUM = 30001,  // client and server do not agree on a price or a gain
  NOT_ENOUGH_MONEY = 30002,
  NOT_IMPLEMENTED = 30003,
  NOT_ENOUGH_LP = 30010,
  MAX_MONEY = 30020,
  MAX_ITEM = 30302,
  EXPIRED_ITEM = 30305,
  NOT_FOUND_GIFT = 30400,
  PRESENT_BOX_FULL = 30401,
  NOT_ON_SALE = 30507,
  OTHER_DRAW_FIRST = 30509,
  NO_DRAW_BENEFIT = 30516,
  DRAWS_OUT_OF_DATE = 30519,
  NO_LP_BENEFIT = 30906,
  NOT_PICKED_TODAY = 30917,
  TRADE_CLOSED = 31903,
  EVENT_END = 32102,
  CHOICE_IS_PAID = 32601,
};

// Ends a call that the rules do not allow. The player is then as before it.
struct Refusal : std::runtime_error {
  Refusal(ResultCode refused, const std::string& why) : std::runtime_error(why), code(refused) {}
  ResultCode code;
};

inline void Require(bool allowed, ResultCode code, const char* why) {
  if (!allowed) throw Refusal(code, why);
}

}  // namespace sample
