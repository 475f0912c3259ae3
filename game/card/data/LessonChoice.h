// The items chosen for one lesson: what they bring, what they cost, and how many more make sense.
#pragma once

#include <array>
#include <cstdint>

namespace game {

struct LessonChoice {
  static constexpr int KINDS = 4;
  static constexpr int ITEM_IDS[KINDS] = {2001, 2002, 2003, 2004};

  struct Item {
    int UseItemNum = 0;
    int held = 0;
    int compose_exp = 0, compose_cost = 0;  // of one
  };

  std::array<Item, KINDS> items;
  std::int64_t missingExp = 0;  // until the card's highest level
  int money = 0;
  int rate = 100;  // per cent of the price, less during a campaign

  int GetItemExp() const;
  int GetItemCost() const;
  int GetUseNum() const;  // of all kinds
  // How many of a kind can be added, `wanted` at most. The last one may be partly wasted.
  int Room(int index, int wanted) const;
  // Takes back the items that would be wasted whole, the largest kind first.
  void Trim();
};

}  // namespace game
