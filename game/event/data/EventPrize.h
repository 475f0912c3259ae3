// The one thing that a row of an event's rewards stands for.
#pragma once

#include <cstdint>
#include <initializer_list>
#include <vector>

#include "game/event/data/MEventPointReward.h"
#include "game/event/data/MEventRankingReward.h"
#include "game/util/Kinds.h"

namespace game {

struct EventPrize {
  int kind = 0;  // an ItemType; 0 for nothing
  std::int64_t id = 0;
  int count = 0;

  bool IsCounted() const;  // money, jewels, points and items; the others come singly
  bool operator==(const EventPrize&) const = default;
};

// What the row's column of that kind holds, in whichever table.
template <class Reward>
EventPrize PrizeIn(const Reward& row, int kind) {
  const auto amount = [=](int count) { return count > 0 ? EventPrize{kind, 0, count} : EventPrize{}; };
  const auto thing = [=](std::int64_t id, int count = 1) {
    return id > 0 ? EventPrize{kind, id, count} : EventPrize{};
  };
  if (kind == ItemType::MONEY) return amount(row.money);
  if (kind == ItemType::DIA) return amount(row.dia);
  if (kind == ItemType::ITEM) return thing(row.item_id, row.item_num);
  if (kind == ItemType::CARD) return thing(row.card_id);
  if constexpr (requires { row.avatar_id; }) {
    if (kind == ItemType::AVATAR) return thing(row.avatar_id);
    if (kind == ItemType::ACHIEVEMENT) return thing(row.achievement_id);
  }
  if constexpr (requires { row.fp; }) {
    if (kind == ItemType::FRIEND_POINT) return amount(row.fp);
  }
  if constexpr (requires { row.story_id; }) {
    if (kind == ItemType::STORY) return thing(row.story_id);
  }
  return {};
}

// Of a row with several columns filled each screen shows another, so each names its own order.
template <class Reward>
EventPrize FirstPrize(const Reward& row, std::initializer_list<int> kinds) {
  for (const int kind : kinds) {
    if (const EventPrize prize = PrizeIn(row, kind); prize.kind != 0) return prize;
  }
  return {};
}

// From rewards by rising points: the one reached last, those ahead, then the older ones.
std::vector<Row<MEventPointRewardOne>> InOrderOfInterest(std::vector<Row<MEventPointRewardOne>> rewards,
                                                         int points);

// What some places of a ranking bring, as their row shows it.
struct TierPrizes {
  explicit TierPrizes(const std::vector<Row<MEventRankingRewardOne>>& rows);

  std::vector<EventPrize> coins;  // two at most, and none beside a title
  std::vector<EventPrize> items;  // cards first; a card or an outfit once, with its total
  int title = 0;
};

// The points that all players need for a reward at that percentage of their goal.
inline std::int64_t ShareOfGoal(std::int64_t goal, int percentage) {
  return goal * percentage / 100;
}

}  // namespace game
