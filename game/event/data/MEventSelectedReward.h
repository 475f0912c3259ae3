// The cards between which players choose.
#pragma once

#include "game/util/Table.h"

namespace game {

// One option of a choice. Rows with the same event_schedule_id and selected_reward_id belong
// together, and choice_id tells them apart.
struct MEventSelectedRewardOne {
  int id = 0;
  int event_schedule_id = 0;  // the event
  int selected_reward_id = 0;
  int choice_id = 0;
  int card_id = 0;

  static void Columns(ColumnList<MEventSelectedRewardOne>& columns) {
    using One = MEventSelectedRewardOne;
    columns("id", &One::id)("event_schedule_id", &One::event_schedule_id);
    columns("selected_reward_id", &One::selected_reward_id)("choice_id", &One::choice_id);
    columns("card_id", &One::card_id);
  }
};

class MEventSelectedReward
    : public KeyedTable<MEventSelectedReward, MEventSelectedRewardOne, &MEventSelectedRewardOne::id> {
 public:
  using One = MEventSelectedRewardOne;

  using KeyedTable::Get;
  // Searches by the three values that name an option instead of the table's key. Declaring it
  // would hide the inherited Get, hence the using line above.
  Row<One> Get(int event_id, int selected_reward_id, int choice_id) const {
    return First([=](const One& one) {
      return one.event_schedule_id == event_id && one.selected_reward_id == selected_reward_id &&
             one.choice_id == choice_id;
    });
  }
  std::vector<Row<One>> GetList(int event_id, int selected_reward_id) const {
    return SortedBy(Where([=](const One& one) {
                      return one.event_schedule_id == event_id &&
                             one.selected_reward_id == selected_reward_id;
                    }),
                    &One::choice_id);
  }
  // Relies on GetList's order by choice_id, so the lowest other option is returned. With options
  // 1, 2 and 3, passing 1 gives 2 and passing 3 gives 1.
  int GetNotSelectedChoiceId(int event_id, int selected_reward_id, int choice_id) const {  // 0: there is none
    for (const Row<One>& choice : GetList(event_id, selected_reward_id)) {
      if (choice->choice_id != choice_id) return choice->choice_id;
    }
    return 0;
  }
};

}  // namespace game
