// In a row of a list of nodes: what the first clear brings, whatever its rank.
#pragma once

#include <span>

#include "game/player/Tables.h"
#include "game/player/UserData.h"
#include "game/quest/data/MMainQuestFirstReward.h"
#include "game/ui/RewardIcon.h"

namespace game {

inline void ShowFirstRewards(std::span<const engine::Ref<RewardIcon>> slots, const RewardIcon::Loader& loader,
                             int quest_id) {
  auto rewards = OrEmpty(MasterData::Get()->mMainQuestFirstReward).Get(quest_id, Nodes());
  std::erase_if(rewards, [](const auto& one) {
    return one->rank > 0 || (one->dia < 1 && one->money < 1 && one->item_id < 1);
  });
  for (std::size_t i = 0; i < slots.size(); ++i) {
    slots[i]->GetNode()->SetActive(i < rewards.size());
    if (i >= rewards.size()) continue;
    slots[i]->Show(loader, *rewards[i]);
    slots[i]->SetGot(UserData::Get()->IsClearMapToday(quest_id));
  }
}

}  // namespace game
