// Lucky bags: an item, and the wheel that its use turns.
#pragma once

#include <string>

#include "game/util/Table.h"

namespace game {

struct MItemGachaGroupOne {
  int id = 0;
  int lottery_item_id = 0, lottery_item_qty = 0;
  std::optional<Date> start_date, end_date;  // the end does not count
  std::string background, roulette;          // parts of the names of pictures
  int howtoplay = 0;
  std::string rate_webpage;
  OrderedMap<int, int> bingosheet_chara;  // who may stand beside the wheel, in which costume

  static void Columns(ColumnList<MItemGachaGroupOne>& columns);
  OrderedMap<int, int> GetRandomBingoSheetChara(int count) const;  // at most so many of them
};

class MItemGachaGroup : public KeyedTable<MItemGachaGroup, MItemGachaGroupOne, &MItemGachaGroupOne::id> {
 public:
  using One = MItemGachaGroupOne;

  Row<One> GetItemGachaByLotItem(int item_id) const;  // that runs now
};

}  // namespace game
