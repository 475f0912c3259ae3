// What lies in each box of an event, and how often.
#pragma once

#include "engine/base/Callable.h"
#include "game/util/Table.h"

namespace game {

struct MBoxGachaDropOne {
  int prize_id = 0;
  int event_id = 0;
  int box_order = 0;  // the box
  int item_max = 0;   // how often a full one holds the prize
  int card_id = 0;
  int item_id = 0, item_num = 0;
  int dia = 0;
  int money = 0;
  int required_items_flag = 0;  // above 0: must be taken before the next box opens; the highest comes first

  static void Columns(ColumnList<MBoxGachaDropOne>& columns) {
    using One = MBoxGachaDropOne;
    columns("id", &One::prize_id)("event_id", &One::event_id)("box_order", &One::box_order);
    columns("item_max", &One::item_max)("card_id", &One::card_id)("item_id", &One::item_id);
    columns("item_num", &One::item_num)("dia", &One::dia)("money", &One::money);
    columns("required_items_flag", &One::required_items_flag);
  }
};

class MBoxGachaDrop : public KeyedTable<MBoxGachaDrop, MBoxGachaDropOne, &MBoxGachaDropOne::prize_id> {
 public:
  using One = MBoxGachaDropOne;

  std::vector<Row<One>> GetList(int event_id, int box) const;
  // The key prize that is still to be won. Of an emptied box the first one, and 0 without key prizes.
  int GetRequiredItem(int event_id, int box, const Callable<int(int prize_id)>& RemainCount) const;
};

}  // namespace game
