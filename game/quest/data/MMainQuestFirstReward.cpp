#include "game/quest/data/MMainQuestFirstReward.h"

#include "game/quest/data/MMainQuestArea.h"

namespace game {

std::vector<Row<MMainQuestFirstRewardOne>> MMainQuestFirstReward::Get(int quest_id,
                                                                      const MMainQuestArea& nodes) const {
  const Row<MMainQuestArea::One> node = nodes.Get(quest_id);
  if (!node) return {};
  const Row<MMainQuestArea::One> twin = node->is_pickup ? nodes.GetNoPickup(quest_id) : nullptr;
  if (!twin) return GetList(quest_id);
  std::vector<Row<One>> rewards, stars;
  for (const Row<One>& reward : GetList(quest_id)) {
    if (reward->rank == 0) rewards.push_back(reward);
  }
  for (const Row<One>& reward : GetList(twin->quest_id)) {
    if (reward->rank > 0) stars.push_back(reward);
  }
  stars = SortedBy(std::move(stars), &One::rank);
  rewards.insert(rewards.end(), stars.begin(), stars.end());
  return rewards;
}

}  // namespace game
