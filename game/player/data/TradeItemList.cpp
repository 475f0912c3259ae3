/*
 * Mirrors the server's counts of trades for each of the goods. LoadDB replaces them all, and
 * AddCount carries them on between loads.
 */
#include "game/player/data/TradeItemList.h"

#include "game/util/Kinds.h"

namespace game {

void TradeItemList::LoadDB(const JSON2Object& json) {
  m_Items.Clear();
  const JSON2Array counts = json.getJSON2Array("gdscnts");
  for (int i = 0; i < counts.size(); ++i) {
    const JSON2Object one = counts.getJSON2Object(i);
    const int id = one.getInt("id");
    m_Items.Set(id, {id, one.getInt("tol"), one.getInt("mon"), one.getInt("wek")});
  }
}

// Adding 3 with MONTH raises the total and the month by 3 and leaves the week alone. Goods without
// an entry start from 0.
void TradeItemList::AddCount(int goods_id, int count, int reset_type) {
  TradeItem& item = m_Items[goods_id];
  item.m_GoodsID = goods_id;
  item.m_Total += count;
  if (reset_type == TradeResetType::MONTH) item.m_Month += count;
  if (reset_type == TradeResetType::WEEK) item.m_Week += count;
}

int TradeItemList::TradeCount(int goods_id, int reset_type) const {
  const TradeItem item = m_Items.Get(goods_id);
  // A reset type other than WEEK and MONTH falls through to the total.
  if (reset_type == TradeResetType::WEEK) return item.m_Week;
  return reset_type == TradeResetType::MONTH ? item.m_Month : item.m_Total;
}

}  // namespace game
