// The sheets of a bingo event. One is used until the next begins; the last one has no end.
#pragma once

#include <limits>
#include <string>

#include "game/util/Table.h"

namespace game {

struct MBingorouletteSheetsOne {
  int bingocard_id = 0;
  int bingoroulette_id = 0;
  std::string name;
  int count = 0;  // the player's first sheet of this kind
  int m_point = 0;
  bool raresheet_flag = false;  // of the rare series

  static void Columns(ColumnList<MBingorouletteSheetsOne>& columns) {
    using One = MBingorouletteSheetsOne;
    columns("id", &One::bingocard_id)("bingoroulette_id", &One::bingoroulette_id)("name", &One::name);
    columns("count", &One::count)("m_point", &One::m_point).Flag("raresheet_flag", &One::raresheet_flag);
  }
};

class MBingorouletteSheets : public KeyedTable<MBingorouletteSheets, MBingorouletteSheetsOne,
                                               &MBingorouletteSheetsOne::bingocard_id> {
 public:
  using One = MBingorouletteSheetsOne;

  Row<One> Get_FromBingoCard(int bingocard_id) const { return Get(bingocard_id); }
  Row<One> Get_FromBingoAndCount(int bingoroulette_id, int count, int isRare) const {
    const auto isBegun = [=](const One& one) {
      return one.bingoroulette_id == bingoroulette_id && one.raresheet_flag == (isRare != 0) &&
             one.count <= count;
    };
    const std::vector<Row<One>> sheets = SortedBy(Where(isBegun), &One::count, std::greater<>());
    return sheets.empty() ? nullptr : sheets.front();
  }
  int MaxSheetNum(int bingoroulette_id, int isRare) const {
    const Row<One> last = Get_FromBingoAndCount(bingoroulette_id, std::numeric_limits<int>::max(), isRare);
    return last ? last->count : 0;
  }
};

}  // namespace game
