// The wheel of a bingo event: where it stands, what a turn costs, and who stands beside it.
#pragma once

#include <string>

#include "game/util/Table.h"

namespace game {

struct MBingorouletteGroupOne {
  int bingoroulette_id = 0;
  int event_id = 0;
  std::string place;
  std::string name;
  int bingo_max = 0, uniquebingo_max = 0;
  int lottery_item_id = 0, lottery_item_qty = 0;
  int card_id = 0;
  int raresheet_price = 0, raresheet_getmax = 0;
  OrderedMap<int, int> bingosheet_chara;  // the costumes of the characters who may be the host

  static void Columns(ColumnList<MBingorouletteGroupOne>& columns);
  void GetRandomBingoSheetChara(int& chara_id, int& sd_id) const;  // 0 and 0 when there is nobody
};

class MBingorouletteGroup : public KeyedTable<MBingorouletteGroup, MBingorouletteGroupOne,
                                              &MBingorouletteGroupOne::bingoroulette_id> {
 public:
  using One = MBingorouletteGroupOne;

  Row<One> Get_FromBingo(int bingoroulette_id) const { return Get(bingoroulette_id); }
  Row<One> Get_FromEvent(int event_id) const {
    return First([=](const One& one) { return one.event_id == event_id; });
  }
};

}  // namespace game
