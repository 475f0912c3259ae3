// The banners under which draws are offered.
#pragma once

#include <string>

#include "game/gacha/data/MGachaTrade.h"

namespace game {

struct MGachaCaseOne {
  int id = 0;
  std::string name;
  std::string date_description;  // unless one of its goods says more
  std::string description;
  std::string rate_webpage;
  int webpage_send_gacha_id = 0;  // above 0: the page learns the case's id
  int m_point = 0;                // draw points for a card of any rarity, where trade_type names no prices
  int m_point_group = 0;
  int trade_rarity = 0;  // the lowest that draw points buy
  int trade_type = 0;    // of MGachaTrade
  Row<MGachaTradeOne> trade;
  int change_mny = 0;
  bool ticket_flag = false;
  int icon = 0;
  int type = 0;              // an MGachaGoods::Type
  int index_priority = 0;    // the screen opens on the lowest above 0
  int gallery_priority = 0;  // the gallery names the highest as the source of a card
  int bd_item_id = 0;        // birthdays are paid with it
  int bd_item_big_size = 0, bd_item_big_offset_x = 0;
  int bd_item_small_size = 0, bd_item_small_offset_x = 0;
  int step_group = 0;

  static void Columns(ColumnList<MGachaCaseOne>& columns);

  int GetPointGage(int rarity) const;  // draw points for one card; 0 where there is nothing to buy
};

class MGachaCase : public KeyedTable<MGachaCase, MGachaCaseOne, &MGachaCaseOne::id> {
 public:
  using One = MGachaCaseOne;

  void Link(const MGachaTrade& trades) {
    for (const auto& [id, one] : dict) one->trade = trades.Get(one->trade_type);
  }

  int GetPointGage(int gacha_id, int rarity) const;
  bool CheckPointGage(int gacha_id) const;
  bool StepCacha(int gacha_id) const;  // each draw leads to the next step
};

}  // namespace game
