// The local stages of a day.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MMainQuestPickupOne {
  int id = 0;
  std::vector<int> stage_ids;

  static void Columns(ColumnList<MMainQuestPickupOne>& columns) {
    columns("id", &MMainQuestPickupOne::id);
    columns.Numbered("pickup_stage_id{0}", &MMainQuestPickupOne::stage_ids, 5);
  }
};

class MMainQuestPickup : public KeyedTable<MMainQuestPickup, MMainQuestPickupOne, &MMainQuestPickupOne::id> {
 public:
  using One = MMainQuestPickupOne;

  std::vector<int> Get(int pickup_id) const {
    const Row<One> day = dict.Get(pickup_id);
    return day ? day->stage_ids : std::vector<int>();
  }
};

}  // namespace game
