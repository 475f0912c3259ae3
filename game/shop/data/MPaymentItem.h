// Goods that are paid with jewels or with the game's money.
#pragma once

#include <string>

#include "game/shop/data/ShopPlayer.h"
#include "game/util/Table.h"

namespace game {

struct MPaymentItemOne {
  int id = 0;
  int price = 0;  // in jewels; below 1: the goods cost `gold`
  int gold = 0;
  int place = 0;  // 1: the tab of special offers, 2: that of items
  int icon = 0;
  int priority = 0;
  std::optional<Date> start_date, end_date;
  int n = 0;                                    // without an end date: days since the player began
  int buy_limit = 0;                            // 0: none
  bool reset_month = false, reset_day = false;  // which purchases count
  std::string comment;                          // "|" breaks the line
  std::string name;
  std::string pre_comment;
  int pre_mode = 0;
  int settype = 0;
  int rank = 0;    // above 0: an offer to those who have just reached the rank ...
  int rank_n = 0;  // ... for so many hours
  int tab_name = 0, tab_value = 0;

  static void Columns(ColumnList<MPaymentItemOne>& columns);

  std::optional<Date> EndDate(const ShopPlayer& player) const;
  bool IsValid(const ShopPlayer& player) const;  // on sale now; both ends count
};

class MPaymentItem : public KeyedTable<MPaymentItem, MPaymentItemOne, &MPaymentItemOne::id> {
 public:
  using One = MPaymentItemOne;
  static constexpr int OK = 1, OVER_LIMIT = -2;

  bool IsExist(int id) const { return dict.Contains(id); }
  static int LimitCheck(const One& one, const ShopPlayer& player);  // still OK with as many as the limit
  std::vector<int> GetType(int place, const ShopPlayer& player) const;
  Row<One> CheckGuideToShop(int beforeLv, int afterLv) const;  // the offer of the highest rank reached
};

}  // namespace game
