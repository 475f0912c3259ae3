// How many of the shop's goods can be bought at once.
#pragma once

#include <algorithm>
#include <cstdint>

namespace game {

struct BuyCount {
  int price = 0, balance = 0;  // in the currency of the goods
  int limit = 0;               // 0: none
  int bought = 0;              // in the period that the limit counts

  int Left() const { return limit - bought; }
  std::int64_t Cost(int count) const { return std::int64_t{price} * count; }
  bool Affords(int count) const { return Cost(count) <= balance; }
  bool IsOverLimit(int count) const { return limit != 0 && count > Left(); }
  bool CanAdd(int count) const { return Affords(count + 1) && (limit <= 0 || count < Left()); }

  // Both give at least 1, and a step that cannot be made gives the count as it was.
  int Stepped(int count, int add) const {
    const int next = Allowed(count + add);
    return Affords(next) ? next : count;
  }
  int Most() const { return Allowed(price > 0 ? balance / price : 0); }

 private:
  int Allowed(int count) const { return std::max(limit != 0 ? std::min(count, Left()) : count, 1); }
};

}  // namespace game
