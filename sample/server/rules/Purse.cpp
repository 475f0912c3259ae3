/*
 * Changes the player's balances, cutting what is added at a limit and checking a price before
 * taking it. LP are stored as seconds, together with the time up to which recovery has been
 * counted. RefreshLp brings both up to now. AddLp and PayLp call it themselves, while Lp reads the
 * stored value as it stands, so its callers refresh first.
 */
#include "sample/server/rules/Purse.h"

#include "engine/base/Number.h"
#include "game/card/data/MExp.h"
#include "game/master/MUtility.h"

namespace sample {

using namespace engine;

namespace {

constexpr int FRIEND_POINTS_MAX = 99'999'999;

// Adds in 64 bits, so a large sum meets the limit instead of overflowing.
void Add(int& purse, int amount, int most) {
  purse = ClampToInt(std::min<std::int64_t>(std::int64_t{purse} + amount, most));
}
void Pay(int& purse, int amount) {
  // Without this a negative price would fill the purse.
  Require(amount >= 0, INVALID_INPUT, "a price below 0");
  Require(purse >= amount, NOT_ENOUGH_MONEY, "the player cannot pay");
  purse -= amount;
}

int LpSeconds(const Turn& turn) {
  // At least 1, because it is used as a divisor.
  return std::max(1, turn.tables.constants->stamina_heal_term());
}

}  // namespace

Json PurseOf(const Player& me) {
  return {{"mny", me.money}, {"fgem", me.jewels}, {"pgem", me.paid_jewels}, {"frpt", me.friend_points},
          {"rnk", me.rank},  {"exp", me.exp},     {"stsc", me.lp},          {"stscu", me.lp_time}};
}

void AddMoney(const Turn& turn, int amount) {
  Add(turn.me.money, amount, turn.tables.constants->money_max());
}
void AddJewels(const Turn& turn, int amount) {
  Add(turn.me.jewels, amount, turn.tables.constants->mc_max());
}
void AddFriendPoints(const Turn& turn, int amount) {
  Add(turn.me.friend_points, amount, FRIEND_POINTS_MAX);
}

void PayMoney(const Turn& turn, int amount) {
  Pay(turn.me.money, amount);
}
void PayJewels(const Turn& turn, int amount) {
  // With 30 free and 50 paid, a price of 60 takes 30 of each. The paid part goes first: a price of
  // 100 asks 70 of it and is refused before the free ones are touched.
  const int free = std::min(amount, turn.me.jewels);
  Pay(turn.me.paid_jewels, amount - free);
  Pay(turn.me.jewels, free);
}
void PayPaidJewels(const Turn& turn, int amount) {
  Pay(turn.me.paid_jewels, amount);
}
void PayFriendPoints(const Turn& turn, int amount) {
  Pay(turn.me.friend_points, amount);
}

// --- LP ---

int MaxLp(const Turn& turn) {
  return turn.tables.ranks->MaxLp(turn.me.rank, turn.tables.constants->lp_base());
}
int Lp(const Turn& turn) {
  return turn.me.lp / LpSeconds(turn);
}

void RefreshLp(const Turn& turn) {
  Player& me = turn.me;
  const std::int64_t full = std::int64_t{MaxLp(turn)} * LpSeconds(turn);
  // A clock that has gone back counts as no time passed.
  const std::int64_t passed = std::max<std::int64_t>(turn.now - me.lp_time, 0);
  if (me.lp < full) {
    me.lp = ClampToInt(std::min(me.lp + passed, full));
  } else {
    me.lp -= me.lp % LpSeconds(turn);  // nothing recovers, so no part of an LP is on its way
  }
  me.lp_time = turn.now;
}

void AddLp(const Turn& turn, int lp) {
  RefreshLp(turn);
  const std::int64_t most = std::int64_t{turn.tables.constants->stamina_max()} * LpSeconds(turn);
  const std::int64_t sum = turn.me.lp + std::int64_t{lp} * LpSeconds(turn);
  // LP already above the limit stay as they are, but nothing is added to them.
  turn.me.lp = ClampToInt(std::min(sum, std::max<std::int64_t>(most, turn.me.lp)));
}

void PayLp(const Turn& turn, int lp) {
  RefreshLp(turn);
  Require(lp >= 0, INVALID_INPUT, "a price below 0");
  Require(Lp(turn) >= lp, NOT_ENOUGH_LP, "not enough LP");
  // Parts of an LP remain: at 300 seconds each, 700 seconds are 2 LP, and paying both leaves 100.
  turn.me.lp -= lp * LpSeconds(turn);
}

// --- Rank ---

void AddPlayerExp(const Turn& turn, int exp) {
  Player& me = turn.me;
  std::int64_t sum = std::int64_t{me.exp} + exp;
  int next = turn.tables.ranks->Next(me.rank);
  // One gain may bring several ranks: 280 exp against steps of 100 and 150 give two ranks and
  // leave 30.
  while (next > 0 && sum >= next) {
    sum -= next;
    ++me.rank;
    me.rank_times[me.rank] = turn.now;
    // Comes after the rank has risen, so the load is that of the new rank.
    AddLp(turn, MaxLp(turn));
    next = turn.tables.ranks->Next(me.rank);
  }
  // Past the last step there is nothing to collect for, and exp stays 0.
  me.exp = next > 0 ? ClampToInt(sum) : 0;
}

}  // namespace sample
