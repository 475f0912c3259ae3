/*
 * Sums what the chosen items bring and cost, and limits the choice by stock, money and missing
 * experience. Room tells how many fit before they are added, Trim corrects a choice already made.
 */
#include "game/card/data/LessonChoice.h"

#include <algorithm>
#include <ranges>

namespace game {

using Wide = std::int64_t;

int LessonChoice::GetItemExp() const {
  Wide exp = 0;
  for (const Item& item : items) exp += Wide{item.compose_exp} * item.UseItemNum;
  return ClampToInt(exp);
}

int LessonChoice::GetItemCost() const {
  Wide cost = 0;
  for (const Item& item : items) cost += Wide{item.compose_cost} * item.UseItemNum;
  // The discount applies to the whole sum and the fraction is dropped: 333 at a rate of 50 costs
  // 166.
  return ClampToInt(cost * rate / 100);
}

int LessonChoice::GetUseNum() const {
  int count = 0;
  for (const Item& item : items) count += item.UseItemNum;
  return count;
}

int LessonChoice::Room(int index, int wanted) const {
  const Item& item = items[index];
  if (item.compose_exp < 1) return 0;
  // Rounded up: 250 missing at 100 each allow 3 items, 0 missing allow none.
  const Wide useful = (missingExp - GetItemExp() - 1 + item.compose_exp) / item.compose_exp;
  Wide room = std::min({Wide{wanted}, Wide{item.held} - item.UseItemNum, useful});

  // The added ones are priced by themselves, so the rounded total may be one coin more than there is.
  const Wide free = std::max<Wide>(0, Wide{money} - GetItemCost());
  const Wide hundredths = Wide{item.compose_cost} * rate;
  // With 1 coin free and 50 hundredths each, 3 items fit, as 150 hundredths round down to 1.
  if (hundredths > 0) room = std::min(room, (free * 100 + 99) / hundredths);
  return static_cast<int>(std::max<Wide>(0, room));
}

void LessonChoice::Trim() {
  Wide surplus = GetItemExp() - missingExp;
  for (Item& item : items | std::views::reverse) {
    if (surplus < 0 || item.compose_exp < 1) continue;
    // A surplus of 250 takes back two items of 100 and leaves 50 to the kinds before.
    const int wasted = static_cast<int>(std::min<Wide>(item.UseItemNum, surplus / item.compose_exp));
    item.UseItemNum -= wasted;
    surplus -= Wide{wasted} * item.compose_exp;
  }
}

}  // namespace game
