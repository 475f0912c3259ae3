// The counters of the trade shop. One item pays for everything at a counter.
#pragma once

#include <string>

#include "game/shop/data/TradeDates.h"
#include "game/util/Table.h"

namespace game {

struct MTradeGroupOne {
  int group_id = 0;
  std::string name;
  std::string category;
  int limit_reset_type = 0;  // a TradeResetType
  int src_item_id = 0;
  int event_id = 0;                          // below 1: of none
  std::optional<Date> start_date, end_date;  // the end does not count
  int group_icon_size = 0;                   // below 1: as drawn
  int goods_icon_offset_x = 0;

  static void Columns(ColumnList<MTradeGroupOne>& columns) {
    using One = MTradeGroupOne;
    columns("id", &One::group_id)("name", &One::name)("category", &One::category);
    columns("limit_reset_type", &One::limit_reset_type)("src_item_id", &One::src_item_id);
    columns("event_id", &One::event_id)("start_date", &One::start_date)("end_date", &One::end_date);
    columns("group_icon_size", &One::group_icon_size)("goods_icon_offset_x", &One::goods_icon_offset_x);
  }
};

class MTradeGroup : public KeyedTable<MTradeGroup, MTradeGroupOne, &MTradeGroupOne::group_id>,
                    public TradeDates {
 public:
  using One = MTradeGroupOne;

  void Finish() { ReadDates(dict); }

  Row<One> GetEventGroup(int event_id) const {
    return First([=](const One& one) { return one.event_id == event_id; });
  }
  Row<One> GetItemGroup(int item_id) const {
    return First([=](const One& one) { return one.src_item_id == item_id; });
  }
};

}  // namespace game
