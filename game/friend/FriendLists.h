// The four lists of the friend window: their orders, and which time a row tells.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/server/calls/FriendCalls.h"

namespace game {

struct FriendLists {
  using FriendData = DBConnect::FriendData;
  struct TabID {
    static constexpr int FRIEND = 0, PENDING = 1, UNAPPROVED = 2, SEARCH = 3, NUM = 4, INIT = FRIEND;
  };
  struct FILTER_ID {
    static constexpr int LAST_LOGIN = 0, RANK = 1, REGISTRATION = 2, SEND_TIME = 3, RECEIVE_TIME = 4,
                         FILTER_NUM = 5;
  };
  enum class Moment { LAST_LOGIN, FRIEND, SEND, RECEIVED };
  enum class Unit { DAY, HOUR, MINUTE };
  struct Elapsed {
    Moment since;
    Unit unit;
    std::int64_t count;
    bool operator==(const Elapsed&) const = default;
  };

  static const char* SortName(int key);
  static bool IsOffered(int tab, int key);
  static void Sort(std::vector<FriendData>& players, int key, bool isAscending);  // ties go by name
  // The time by which the list is sorted; sorted by rank, the one that matters on the tab.
  static Elapsed TimeOf(const FriendData& player, int tab, int key, std::int64_t now);
  static std::string ElapsedText(const Elapsed& time);
};

}  // namespace game
