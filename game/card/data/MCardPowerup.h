// Cards that are stronger for a while.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MCardPowerupOne {
  int card_id = 0;
  float melody_rate = 0, rhythm_rate = 0, harmony_rate = 0;  // per cent
  bool main_quest = false, local_quest = false, event_quest = false;
  std::optional<Date> start_date, end_date;

  static void Columns(ColumnList<MCardPowerupOne>& columns);
};

// The boost of one card. Campaigns do not add up: the largest rate counts.
struct PowerupOne {
  float melody_rate = 0, rhythm_rate = 0, harmony_rate = 0;

  void Update(const MCardPowerupOne& row);
};

class MCardPowerup : public ListTable<MCardPowerup, MCardPowerupOne> {
 public:
  using One = MCardPowerupOne;

  // The rows in force at a date. A quest type or a card of 0 stands for any; the end does not count.
  std::vector<Row<One>> GetEnableList(const Date& date, int questType, int card_id) const;
};

}  // namespace game
