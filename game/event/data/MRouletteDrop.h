// The eight prizes around the wheel of each bingo sheet.
#pragma once

#include "game/util/Table.h"
#include "game/util/TableParts.h"

namespace game {

struct MRouletteDropOne : RewardBase {
  int bingocard_id = 0;  // the sheet
  int prize = 0;         // 1 to 8: its place on the wheel and on the sheet
  bool required_items_flag = false;
  bool rareitem_flag = false;

  static void Columns(ColumnList<MRouletteDropOne>& columns) {
    using One = MRouletteDropOne;
    RewardBase::Columns(columns);
    columns("bingocard_id", &One::bingocard_id)("prize", &One::prize);
    columns.Flag("required_items_flag", &One::required_items_flag).Flag("rareitem_flag", &One::rareitem_flag);
  }
};

class MRouletteDrop : public ListTable<MRouletteDrop, MRouletteDropOne> {
 public:
  using One = MRouletteDropOne;

  Row<One> Get(int bingocard_id, int prize) const {
    return First([=](const One& one) { return one.bingocard_id == bingocard_id && one.prize == prize; });
  }
  std::vector<Row<One>> GetList(int bingocard_id) const {
    return SortedBy(Where([=](const One& one) { return one.bingocard_id == bingocard_id; }), &One::prize);
  }
};

}  // namespace game
