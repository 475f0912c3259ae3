// The rewards of a battle on pages of twelve slots:
//
//   first page     six drops above; below, what the first clear, the stars and the critic have brought
//   then           the other drops
//   last           the drops of a campaign
#pragma once

#include <array>
#include <optional>
#include <vector>

#include "game/player/QuestReward.h"

namespace game {

inline constexpr int REWARD_ITEM_COUNT = 12, REWARD_ITEM_COUNT_HALF = 6;

struct RewardSlot {
  enum Frame { ORDINARY, BOSS, CAMPAIGN };
  QuestRewardItem reward;
  Frame frame = ORDINARY;
};
using RewardPage = std::array<std::optional<RewardSlot>, REWARD_ITEM_COUNT>;

std::vector<RewardPage> RewardPagesOf(const QuestReward& reward);  // at least one

}  // namespace game
