// What the trade shop gives for items.
#pragma once

#include "game/shop/data/TradeDates.h"
#include "game/util/Table.h"

namespace game {

struct MTradeGoodsOne {
  int goods_id = 0;
  int group_id = 0;
  int sort_index = 0;
  int src_item_qty = 0;
  // Of these the first one above 0 is given.
  int dst_item_id = 0, dst_item_qty = 0;
  int dst_card_id = 0;
  int dst_avatar_id = 0;
  std::int64_t dst_story_id = 0;
  int dst_money = 0;
  int dst_achievement_id = 0;
  int dst_bg_id = 0;
  int dst_poster_id = 0;
  int limit = 0;                             // below 1: none
  int reason_id = 0, reason_count = 0;       // listed once those goods have been taken so often
  std::optional<Date> start_date, end_date;  // the end does not count

  static void Columns(ColumnList<MTradeGoodsOne>& columns);
  bool IsLimited() const { return start_date && end_date; }
};

class MTradeGoods : public KeyedTable<MTradeGoods, MTradeGoodsOne, &MTradeGoodsOne::goods_id>,
                    public TradeDates {
 public:
  using One = MTradeGoodsOne;

  void Finish() { ReadDates(dict); }

  bool GetStoryTradeFlag(std::int64_t story_id) const {
    return First([=](const One& one) { return one.dst_story_id == story_id; }) != nullptr;
  }
  std::vector<Row<One>> GetLimitedGoods() const {
    return Where([](const One& one) { return one.IsLimited(); });
  }
  std::vector<Row<One>> GetLimitedGroupGoods(int group_id) const {
    return Where([=](const One& one) { return one.group_id == group_id && one.IsLimited(); });
  }
};

}  // namespace game
