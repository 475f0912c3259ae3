// What bloomed cards of an event's characters add in its concerts.
#pragma once

#include "game/util/Table.h"

namespace game {

class MEventBonusCard;

struct MEventConcertBloomingOne {
  int id = 0;
  int chara_id = 0;
  int event_id = 0;                                           // 0: every event without a row of its own
  int bonus_n = 0, bonus_r = 0, bonus_sr = 0, bonus_ssr = 0;  // per cent for each bloom

  static void Columns(ColumnList<MEventConcertBloomingOne>& columns) {
    using One = MEventConcertBloomingOne;
    columns("id", &One::id)("chara_id", &One::chara_id)("event_id", &One::event_id);
    columns("bonus_n", &One::bonus_n)("bonus_r", &One::bonus_r)("bonus_sr", &One::bonus_sr);
    columns("bonus_ssr", &One::bonus_ssr);
  }
};

class MEventConcertBlooming : public GroupedTable<MEventConcertBlooming, MEventConcertBloomingOne,
                                                  &MEventConcertBloomingOne::chara_id> {
 public:
  using One = MEventConcertBloomingOne;

  Row<One> Get(int chara_id, int event_id) const;
  int GetBloomBonusValue(int chara_id, int rarity, int limitover, int event_id,
                         const MEventBonusCard& bonuses) const;
};

}  // namespace game
