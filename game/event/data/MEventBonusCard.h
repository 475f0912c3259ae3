// Cards and characters that gather more points in an event.
#pragma once

#include "game/util/Table.h"
#include "game/util/TableParts.h"

namespace game {

class MEventSchedule;

struct MEventBonusCardOne : BonusCardOne {
  int event_id = 0;
  std::optional<Date> start_date, end_date;

  static void Columns(ColumnList<MEventBonusCardOne>& columns) {
    using One = MEventBonusCardOne;
    BonusCardOne::Columns(columns);
    columns("event_id", &One::event_id).Release("start_date", &One::start_date);
    columns.Release("end_date", &One::end_date);
  }
  bool IsValid() const;  // now; both ends count
};

// All lists hold only what is valid now.
class MEventBonusCard
    : public GroupedTable<MEventBonusCard, MEventBonusCardOne, &MEventBonusCardOne::event_id> {
 public:
  using One = MEventBonusCardOne;

  std::vector<Row<One>> GetCharaList(int event_id) const;
  std::vector<Row<One>> GetCardList(int event_id) const;
  std::vector<int> GetCardIDList(int event_id) const;
  int GetCharaBonusValue(int event_id, int chara_id) const;
  int GetCardBonusValue(int event_id, int card_id, int limitover) const;

  // Of all events that are open now, the latest first.
  std::vector<Row<One>> GetCardList(const MEventSchedule& runs) const;
  std::vector<int> GetCardIDList(const MEventSchedule& runs) const;
  int GetCardBonusValue(int card_id, int limitover, const MEventSchedule& runs) const;
};

}  // namespace game
