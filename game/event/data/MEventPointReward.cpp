/*
 * Finds the rewards that an event's points bring, and those among them that offer a choice of
 * card.
 */
#include "game/event/data/MEventPointReward.h"

#include "game/util/ConstData.h"

namespace game {

std::vector<Row<MEventPointRewardOne>> MEventPointReward::GetList(int event_id) const {
  // The inner sort by reward_id settles rows of equal points only as long as SortedBy is stable.
  return SortedBy(SortedBy(Where([=](const One& one) { return one.event_id == event_id; }), &One::reward_id),
                  &One::point);
}

std::vector<Row<MEventPointRewardOne>> MEventPointReward::GetSelectableRewards(int event_id) const {
  // Before this server version GetSelectableRewardId therefore gives 0 as well.
  if (ConstData::ServerVersion < ConstData::Version_1_24_00) return {};
  return Where([=](const One& one) { return one.event_id == event_id && one.selected_reward_id > 0; });
}

int MEventPointReward::GetSelectableRewardId(int event_id) const {
  const std::vector<Row<One>> rewards = GetSelectableRewards(event_id);
  return rewards.empty() ? 0 : rewards.front()->selected_reward_id;
}

}  // namespace game
