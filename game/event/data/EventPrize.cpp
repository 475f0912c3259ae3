/*
 * Picks and arranges event rewards for display. Point rewards are rotated around the player's
 * points, while ranking rows are each reduced to one prize and gathered into coins, items and a
 * title.
 */
#include "game/event/data/EventPrize.h"

#include <algorithm>

namespace game {

bool EventPrize::IsCounted() const {
  return kind == ItemType::MONEY || kind == ItemType::DIA || kind == ItemType::FRIEND_POINT ||
         kind == ItemType::ITEM;
}

std::vector<Row<MEventPointRewardOne>> InOrderOfInterest(std::vector<Row<MEventPointRewardOne>> rewards,
                                                         int points) {
  const auto ahead = std::ranges::find_if(rewards, [=](const auto& one) { return one->point > points; });
  // With rewards at 100, 200, 300 and 400 and 250 points, the order becomes 200, 300, 400, 100. If
  // none or all are reached, it stays as it was.
  if (ahead != rewards.begin() && ahead != rewards.end()) std::ranges::rotate(rewards, ahead - 1);
  return rewards;
}

TierPrizes::TierPrizes(const std::vector<Row<MEventRankingRewardOne>>& rows) {
  constexpr std::size_t COIN_SLOTS = 2;
  for (const auto& row : rows) {
    // The title is asked for last, so a row yields it only when its other columns are empty.
    const EventPrize prize =
        FirstPrize(*row, {ItemType::MONEY, ItemType::FRIEND_POINT, ItemType::DIA, ItemType::ITEM,
                          ItemType::CARD, ItemType::AVATAR, ItemType::ACHIEVEMENT});
    const auto same = std::ranges::find_if(
        items, [&](const EventPrize& one) { return one.kind == prize.kind && one.id == prize.id; });
    if (prize.kind == ItemType::MONEY || prize.kind == ItemType::FRIEND_POINT) {
      if (coins.size() < COIN_SLOTS) coins.push_back(prize);
    } else if (prize.kind == ItemType::ACHIEVEMENT) {
      if (title == 0) title = row->achievement_id;
    } else if (!prize.IsCounted() && same != items.end()) {
      ++same->count;
    } else if (prize.kind != 0) {
      items.push_back(prize);
    }
  }
  // This waits until all rows are read, since a title may follow the coins.
  if (title != 0) coins.clear();
  std::ranges::stable_partition(items, [](const EventPrize& one) { return one.kind == ItemType::CARD; });
}

}  // namespace game
