/*
 * Gathers an event's ranking rewards into one group for each distinct range of places.
 */
#include "game/event/data/MEventRankingReward.h"

namespace game {

std::vector<MEventRankingReward::RankingGroup> MEventRankingReward::GetGroup(int event_id,
                                                                             int season_id) const {
  std::vector<RankingGroup> groups;
  const auto isOfSeason = [=](const One& one) {
    return one.event_id == event_id && one.ranking_id == season_id;
  };
  // Sorted by reward_id, so groups stand in the order of their lowest id.
  for (Row<One>& row : SortedBy(Where(isOfSeason), &One::reward_id)) {
    auto group = std::ranges::find_if(groups, [&](const RankingGroup& other) {
      return other.ranking_upper == row->ranking_upper && other.ranking_lower == row->ranking_lower;
    });
    // Inserting at the end may move the storage, so the iterator is taken anew from insert.
    if (group == groups.end()) group = groups.insert(group, {row->ranking_upper, row->ranking_lower, {}});
    group->m_List.push_back(std::move(row));
  }
  return groups;
}

}  // namespace game
