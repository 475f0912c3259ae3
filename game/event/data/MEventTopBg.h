// The backgrounds of an event's first screen, which shows any one of them.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MEventTopBgOne {
  int event_id = 0;
  int bg_id = 0;                  // of the stories, where no card is named
  int card_id = 0, card_id2 = 0;  // one card, or two side by side

  static void Columns(ColumnList<MEventTopBgOne>& columns) {
    using One = MEventTopBgOne;
    columns("event_id", &One::event_id)("bg_id", &One::bg_id)("card_id", &One::card_id);
    columns("card_id2", &One::card_id2);
  }
};

class MEventTopBg : public GroupedTable<MEventTopBg, MEventTopBgOne, &MEventTopBgOne::event_id> {
 public:
  using One = MEventTopBgOne;
};

}  // namespace game
