// When the seasons of a ranking end. The first begins with the event, each other one a second after the end
// of the one before.
#pragma once

#include "game/util/Table.h"

namespace game {

class MEventSchedule;

struct MEventRankingSpOne {
  int event_id = 0;
  int ranking_id = 0;
  std::optional<Date> ranking1_end, ranking2_end, ranking3_end;

  static void Columns(ColumnList<MEventRankingSpOne>& columns) {
    using One = MEventRankingSpOne;
    columns("event_id", &One::event_id)("ranking_id", &One::ranking_id);
    columns("ranking1_end", &One::ranking1_end)("ranking2_end", &One::ranking2_end);
    columns("ranking3_end", &One::ranking3_end);
  }
};

class MEventRankingSp
    : public KeyedTable<MEventRankingSp, MEventRankingSpOne, &MEventRankingSpOne::event_id> {
 public:
  using One = MEventRankingSpOne;

  // None for an event without seasons.
  std::optional<Date> GetStartDate(int event_id, int season_id, const MEventSchedule& runs) const;
  std::optional<Date> GetEndDate(int event_id, int season_id, const MEventSchedule& runs) const;
  bool IsInSeason(int event_id, int season_id, const std::optional<Date>& date,
                  const MEventSchedule& runs) const;  // the end does not count
};

}  // namespace game
