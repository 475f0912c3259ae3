// How often the player has taken each of the trade shop's goods. The server counts; this follows.
#pragma once

#include "engine/base/OrderedMap.h"
#include "game/util/JSON2.h"

namespace game {

struct TradeItem {
  int m_GoodsID = 0;
  int m_Total = 0;
  int m_Month = 0;
  int m_Week = 0;
};

class TradeItemList {
 public:
  engine::OrderedMap<int, TradeItem> m_Items;  // by goods

  void LoadDB(const JSON2Object& json);
  void Reset() { m_Items.Clear(); }
  void AddCount(int goods_id, int count, int reset_type);
  int TradeCount(int goods_id,
                 int reset_type) const;  // within the time after which a TradeResetType begins anew
};

}  // namespace game
