// What each completed line of a bingo sheet brings.
#pragma once

#include <string>

#include "game/util/Table.h"
#include "game/util/TableParts.h"

namespace game {

struct MBingoDropOne : RewardBase {
  int bingocard_id = 0;              // the sheet
  int line = 0;                      // how many lines are complete, 1 to 8
  bool required_items_flag = false;  // must be reached before the next sheet
  bool rareitem_flag = false;
  std::string dialog_comment;

  static void Columns(ColumnList<MBingoDropOne>& columns) {
    using One = MBingoDropOne;
    RewardBase::Columns(columns);
    columns("bingocard_id", &One::bingocard_id)("line", &One::line)("dialog_comment", &One::dialog_comment);
    columns.Flag("required_items_flag", &One::required_items_flag).Flag("rareitem_flag", &One::rareitem_flag);
  }
};

class MBingoDrop : public ListTable<MBingoDrop, MBingoDropOne> {
 public:
  using One = MBingoDropOne;

  Row<One> Get(int bingocard_id, int line) const {
    return First([=](const One& one) { return one.bingocard_id == bingocard_id && one.line == line; });
  }
  std::vector<Row<One>> GetList(int bingocard_id) const {
    return SortedBy(Where([=](const One& one) { return one.bingocard_id == bingocard_id; }), &One::line);
  }
};

}  // namespace game
