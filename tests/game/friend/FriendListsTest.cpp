/*
 * Checks two rules of friend lists: how players are ordered, ties included, and which elapsed time
 * a row tells. Players are built from bare numbers and the current time is passed in, so every
 * expectation can be worked out from its own row.
 */
#include "game/friend/FriendLists.h"

#include <gtest/gtest.h>

namespace game {
namespace {

using Key = FriendLists::FILTER_ID;
using Tab = FriendLists::TabID;

FriendLists::FriendData Somebody(const char* name, int rank, int seen, int listed) {
  FriendLists::FriendData player(JSON2Object(), "");
  player.name = name;
  player.rnk = rank;
  player.dt = seen;
  player.cusdt = listed;
  return player;
}

TEST(FriendListsTest, OrdersAndTheirTies) {
  // Players a and b share rank 5. Ascending gives cab and descending bac, its exact mirror, so the
  // direction turns ties round too.
  const struct {
    int key;
    bool isAscending;
    const char* order;
  } cases[] = {{Key::LAST_LOGIN, true, "bca"}, {Key::RANK, true, "cab"},
               {Key::RANK, false, "bac"},      {Key::REGISTRATION, true, "acb"},
               {Key::SEND_TIME, true, "bca"},  {Key::RECEIVE_TIME, false, "acb"}};
  for (const auto& [key, isAscending, order] : cases) {
    std::vector players{Somebody("b", 5, 10, 30), Somebody("a", 5, 30, 10), Somebody("c", 2, 20, 20)};
    FriendLists::Sort(players, key, isAscending);
    EXPECT_EQ(players[0].name + players[1].name + players[2].name, order) << key;
  }
}

TEST(FriendListsTest, ARowTellsTheTimeThatMatters) {
  using enum FriendLists::Moment;
  using enum FriendLists::Unit;
  // The player was last seen at 0 and listed at 600. REGISTRATION at 86400 therefore tells 85800
  // seconds, cut down to 23 hours, and at 590 a request from 600 tells 0 minutes instead of a
  // negative time.
  const struct {
    int tab, key, now;
    FriendLists::Elapsed told;
  } cases[] = {{Tab::FRIEND, Key::LAST_LOGIN, 3599, {LAST_LOGIN, MINUTE, 59}},
               {Tab::PENDING, Key::LAST_LOGIN, 3600, {LAST_LOGIN, HOUR, 1}},
               {Tab::SEARCH, Key::RANK, 86399, {LAST_LOGIN, HOUR, 23}},
               {Tab::FRIEND, Key::RANK, 86400, {LAST_LOGIN, DAY, 1}},
               {Tab::FRIEND, Key::REGISTRATION, 86400, {FRIEND, HOUR, 23}},
               {Tab::PENDING, Key::RANK, 690, {SEND, MINUTE, 1}},
               {Tab::UNAPPROVED, Key::RANK, 590, {RECEIVED, MINUTE, 0}}};
  for (const auto& [tab, key, now, told] : cases)
    EXPECT_EQ(FriendLists::TimeOf(Somebody("a", 1, 0, 600), tab, key, now), told) << now;
}

}  // namespace
}  // namespace game
