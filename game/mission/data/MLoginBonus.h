// Gifts for signing in: their period and how they are shown.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MLoginBonusOne {
  int id = 0;
  std::optional<Date> start_date, end_date;  // the end does not count
  int type = 0;                              // a type of MLoginBonusPrize
  int ui_type = 0;                           // of events: 0 a character speaks, 1 a card of stamps
  int loop = 0;                              // days after which it begins anew; 0: never
  int chara_id = 0;                          // whose birthday it is
  int banner_id = 0;                         // 0: none

  static void Columns(ColumnList<MLoginBonusOne>& columns) {
    using One = MLoginBonusOne;
    columns("id", &One::id)("start_date", &One::start_date)("end_date", &One::end_date)("type", &One::type);
    columns("ui_type", &One::ui_type)("loop", &One::loop)("chara_id", &One::chara_id);
    columns("banner_id", &One::banner_id);
  }
};

class MLoginBonus : public KeyedTable<MLoginBonus, MLoginBonusOne, &MLoginBonusOne::id> {
 public:
  using One = MLoginBonusOne;
};

}  // namespace game
