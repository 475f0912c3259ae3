// The boxes of an event, which players empty one after the other. The last one is filled again and again.
#pragma once

#include <string>

#include "game/util/Table.h"

namespace game {

struct MBoxGachaGroupOne {
  int boxgacha_id = 0;
  int event_id = 0;
  std::string name;
  int box_max = 0;
  int lottery_item_id = 0, lottery_item_qty = 0;
  Date start_date{std::int64_t{0}}, end_date{std::int64_t{0}};
  int card_id = 0;
  int lot_1 = 0, lot_2 = 0;  // draws of the two buttons
  int howto_id = 0;

  static void Columns(ColumnList<MBoxGachaGroupOne>& columns) {
    using One = MBoxGachaGroupOne;
    columns("id", &One::boxgacha_id)("event_id", &One::event_id)("name", &One::name)("box_max",
                                                                                     &One::box_max);
    columns("lottery_item_id", &One::lottery_item_id)("lottery_item_qty", &One::lottery_item_qty);
    columns("start_date", &One::start_date)("end_date", &One::end_date)("card_id", &One::card_id);
    columns("lot_1", &One::lot_1)("lot_2", &One::lot_2)("howto_id", &One::howto_id);
  }
};

class MBoxGachaGroup : public KeyedTable<MBoxGachaGroup, MBoxGachaGroupOne, &MBoxGachaGroupOne::boxgacha_id> {
 public:
  using One = MBoxGachaGroupOne;

  Row<One> Get_FromEvent(int event_id) const {
    return First([=](const One& one) { return one.event_id == event_id; });
  }
};

}  // namespace game
