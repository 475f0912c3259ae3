/*
 * Holds the rules for sorting the friend lists and for the time that each row tells, without any
 * state of its own. A sort key and a tab together decide both: IsOffered says whether they go
 * together, Sort orders by the key, and TimeOf picks the matching moment, which ElapsedText puts
 * into words.
 */
#include "game/friend/FriendLists.h"

#include <algorithm>
#include <tuple>

#include "engine/base/Format.h"
#include "game/master/StrTable.h"
#include "game/util/Date.h"

namespace game {

const char* FriendLists::SortName(int key) {
  constexpr const char* NAMES[FILTER_ID::FILTER_NUM] = {"最後登入", "等級", "好友登錄日", "發送時間",
                                                        "接收時間"};
  // The key is not checked; it must lie between 0 and FILTER_NUM - 1.
  return NAMES[key];
}

bool FriendLists::IsOffered(int tab, int key) {
  if (key == FILTER_ID::REGISTRATION) return tab == TabID::FRIEND;
  if (key == FILTER_ID::SEND_TIME) return tab == TabID::PENDING;
  // Last login and rank get through to here and are offered on every tab.
  return key != FILTER_ID::RECEIVE_TIME || tab == TabID::UNAPPROVED;
}

void FriendLists::Sort(std::vector<FriendData>& players, int key, bool isAscending) {
  const auto value = [key](const FriendData& player) -> std::int64_t {
    if (key == FILTER_ID::LAST_LOGIN) return player.dt;
    if (key == FILTER_ID::RANK) return player.rnk;
    return key == FILTER_ID::REGISTRATION ? player.cusdt
                                          : -std::int64_t{player.cusdt};  // requests: newest first
  };
  std::ranges::stable_sort(players, {}, [&](const FriendData& player) {
    return std::tuple(value(player), std::string_view(player.name));
  });
  // Reverses the ties too, so that equal values then run backwards by name.
  if (!isAscending) std::ranges::reverse(players);
}

FriendLists::Elapsed FriendLists::TimeOf(const FriendData& player, int tab, int key, std::int64_t now) {
  const bool byRank = key == FILTER_ID::RANK;
  Moment since = Moment::LAST_LOGIN;
  if (key == FILTER_ID::REGISTRATION) since = Moment::FRIEND;
  if (key == FILTER_ID::SEND_TIME || (byRank && tab == TabID::PENDING)) since = Moment::SEND;
  if (key == FILTER_ID::RECEIVE_TIME || (byRank && tab == TabID::UNAPPROVED)) since = Moment::RECEIVED;
  const std::int64_t seconds = now - (since == Moment::LAST_LOGIN ? player.dt : player.cusdt);
  // Rounds down to the largest unit that fits: 47 hours are told as 1 day, and 30 seconds as 0
  // minutes.
  if (seconds >= Date::DAY) return {since, Unit::DAY, seconds / Date::DAY};
  if (seconds >= Date::HOUR) return {since, Unit::HOUR, seconds / Date::HOUR};
  return {since, Unit::MINUTE, seconds / Date::MINUTE};
}

std::string FriendLists::ElapsedText(const Elapsed& time) {
  using T = STR_TABLE;
  // Rows follow the order of Moment and columns that of Unit, since the enum values serve as
  // indexes.
  constexpr std::string (*PATTERNS[][3])() = {
      {T::FRIEND_FMT_LAST_LOGIN_DAY, T::FRIEND_FMT_LAST_LOGIN_HOUR, T::FRIEND_FMT_LAST_LOGIN_MINUTE},
      {T::FRIEND_FMT_FRIEND_DAY, T::FRIEND_FMT_FRIEND_HOUR, T::FRIEND_FMT_FRIEND_MINUTE},
      {T::FRIEND_FMT_SEND_DAY, T::FRIEND_FMT_SEND_HOUR, T::FRIEND_FMT_SEND_MINUTE},
      {T::FRIEND_FMT_RECEIVED_DAY, T::FRIEND_FMT_RECEIVED_HOUR, T::FRIEND_FMT_RECEIVED_MINUTE}};
  return engine::Format(PATTERNS[static_cast<int>(time.since)][static_cast<int>(time.unit)](), time.count);
}

}  // namespace game
