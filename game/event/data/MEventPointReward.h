// What the points of an event bring.
#pragma once

#include "game/event/data/EventReward.h"
#include "game/util/Table.h"

namespace game {

struct MEventPointRewardOne : EventReward {
  int reward_id = 0;
  int event_id = 0;
  int point = 0;
  int fp = 0;
  std::int64_t story_id = 0;
  int selected_reward_id = 0;     // above 0: one card of several, which stand in MEventSelectedReward
  int selected_reward_group = 0;  // 1: the card that the player chose, else the other one

  static void Columns(ColumnList<MEventPointRewardOne>& columns) {
    using One = MEventPointRewardOne;
    EventReward::Columns(columns);
    columns("id", &One::reward_id)("event_id", &One::event_id)("point", &One::point)("fp", &One::fp);
    columns("story_id", &One::story_id)("selected_reward_id", &One::selected_reward_id);
    columns("selected_reward_group", &One::selected_reward_group);
  }
  bool IsSelectedReward() const { return selected_reward_id > 0 && selected_reward_group == 1; }
};

class MEventPointReward
    : public KeyedTable<MEventPointReward, MEventPointRewardOne, &MEventPointRewardOne::reward_id> {
 public:
  using One = MEventPointRewardOne;

  std::vector<Row<One>> GetList(int event_id) const;               // by their points
  std::vector<Row<One>> GetSelectableRewards(int event_id) const;  // in the order of the file
  int GetSelectableRewardId(int event_id) const;                   // 0: the event has no card to choose
};

}  // namespace game
