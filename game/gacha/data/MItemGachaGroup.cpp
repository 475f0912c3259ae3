/*
 * Reads the lucky bags, finds the one that an item opens at this moment, and draws the characters
 * shown beside its wheel.
 */
#include "game/gacha/data/MItemGachaGroup.h"

#include "engine/base/Random.h"
#include "game/util/Clocks.h"

namespace game {

void MItemGachaGroupOne::Columns(ColumnList<MItemGachaGroupOne>& columns) {
  using One = MItemGachaGroupOne;
  columns("id", &One::id)("lottery_item_id", &One::lottery_item_id);
  columns("lottery_item_qty", &One::lottery_item_qty)("start_date", &One::start_date);
  columns("end_date", &One::end_date)("background", &One::background)("roulette", &One::roulette);
  columns("howtoplay", &One::howtoplay)("rate_webpage", &One::rate_webpage);
  // The number at the end of the column name is the character and the text is the costume:
  // bingosheet_chara_12 with 3 stores 12 -> 3.
  columns.AllNumbered("bingosheet_chara_", &One::bingosheet_chara,
                      [](OrderedMap<int, int>& costumes, std::string_view text, int chara_id) {
                        costumes.Set(chara_id, Util::ParseInt(text));
                      });
}

OrderedMap<int, int> MItemGachaGroupOne::GetRandomBingoSheetChara(int count) const {
  // A copy is shuffled, so the table's own order stays as it is.
  std::vector<std::pair<int, int>> all(bingosheet_chara.begin(), bingosheet_chara.end());
  random::Shuffle(all);
  OrderedMap<int, int> chosen;
  for (const auto& [chara_id, costume] : all) {
    // Tested before adding, so a count of 0 or less gives an empty map, and too large a count
    // gives everyone.
    if (static_cast<int>(chosen.Count()) >= count) break;
    chosen.Set(chara_id, costume);
  }
  return chosen;
}

Row<MItemGachaGroupOne> MItemGachaGroup::GetItemGachaByLotItem(int item_id) const {
  const Date now = Util::JapaneseDate();
  return First([&](const One& one) {
    return one.lottery_item_id == item_id && Date::BetweenDate(now, one.start_date, one.end_date);
  });
}

}  // namespace game
