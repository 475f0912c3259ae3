/*
 * Filters the boost rows by card, quest type and date, and folds rows into one boost.
 * GetEnableList yields the rows that pass all three tests, and PowerupOne::Update takes in one
 * such row at a time.
 */
#include "game/card/data/MCardPowerup.h"

#include "game/util/Kinds.h"

namespace game {
namespace {

// A quest type without a flag of its own ends in the default branch and lets every row through.
bool IsForQuest(const MCardPowerupOne& row, int questType) {
  switch (questType) {
    case QuestType::Main:
      return row.main_quest;
    case QuestType::Local:
      return row.local_quest;
    case QuestType::Event:
      return row.event_quest;
    default:
      return true;
  }
}

}  // namespace

void MCardPowerupOne::Columns(ColumnList<MCardPowerupOne>& columns) {
  using One = MCardPowerupOne;
  columns("card_id", &One::card_id)("melody_rate", &One::melody_rate)("rhythm_rate", &One::rhythm_rate);
  columns("harmony_rate", &One::harmony_rate)("start_date", &One::start_date)("end_date", &One::end_date);
  columns.Flag("main_quest", &One::main_quest).Flag("local_quest", &One::local_quest);
  columns.Flag("event_quest", &One::event_quest);
}

void PowerupOne::Update(const MCardPowerupOne& row) {
  // Each rate is compared on its own, so the result can mix rows: 10/0/5 followed by 5/20/0 leaves
  // 10/20/5.
  melody_rate = Util::LargeOf(melody_rate, row.melody_rate);
  rhythm_rate = Util::LargeOf(rhythm_rate, row.rhythm_rate);
  harmony_rate = Util::LargeOf(harmony_rate, row.harmony_rate);
}

std::vector<Row<MCardPowerupOne>> MCardPowerup::GetEnableList(const Date& date, int questType,
                                                              int card_id) const {
  std::vector<Row<One>> rows;
  for (const Row<One>& row : list) {
    const bool fits = (card_id == 0 || card_id == row->card_id) && IsForQuest(*row, questType);
    if (fits && Date::BetweenDate(date, row->start_date, row->end_date)) rows.push_back(row);
  }
  return rows;
}

}  // namespace game
