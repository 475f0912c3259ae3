// What everybody gets once all players together have gathered enough points.
#pragma once

#include "game/event/data/EventReward.h"
#include "game/util/Table.h"

namespace game {

struct MEventSumpointRewardOne : EventReward {
  int event_schedule_id = 0;
  int percentage = 0;  // of the run's goal

  static void Columns(ColumnList<MEventSumpointRewardOne>& columns) {
    using One = MEventSumpointRewardOne;
    EventReward::Columns(columns);
    columns("event_schedule_id", &One::event_schedule_id)("percentage", &One::percentage);
  }
};

class MEventSumpointReward : public ListTable<MEventSumpointReward, MEventSumpointRewardOne> {
 public:
  using One = MEventSumpointRewardOne;

  std::vector<Row<One>> GetList(int schedule_id) const {
    return SortedBy(Where([=](const One& one) { return one.event_schedule_id == schedule_id; }),
                    &One::percentage);
  }
};

}  // namespace game
