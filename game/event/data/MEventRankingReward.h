// What the places of an event's ranking bring.
#pragma once

#include "game/event/data/EventReward.h"
#include "game/util/Table.h"

namespace game {

struct MEventRankingRewardOne : EventReward {
  int reward_id = 0;
  int event_id = 0;
  int ranking_id = 0;                        // 0: of the whole event, else the season
  int ranking_upper = 0, ranking_lower = 0;  // the best place and the last one
  int fp = 0;

  static void Columns(ColumnList<MEventRankingRewardOne>& columns) {
    using One = MEventRankingRewardOne;
    EventReward::Columns(columns);
    columns("id", &One::reward_id)("event_id", &One::event_id)("ranking_id", &One::ranking_id);
    columns("ranking_upper", &One::ranking_upper)("ranking_lower", &One::ranking_lower)("fp", &One::fp);
  }
};

class MEventRankingReward
    : public KeyedTable<MEventRankingReward, MEventRankingRewardOne, &MEventRankingRewardOne::reward_id> {
 public:
  using One = MEventRankingRewardOne;

  struct RankingGroup {  // everything that the same places bring
    int ranking_upper, ranking_lower;
    std::vector<Row<One>> m_List;
  };
  std::vector<RankingGroup> GetGroup(int event_id, int season_id) const;
};

}  // namespace game
