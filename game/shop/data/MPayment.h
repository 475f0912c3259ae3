// Packs of jewels, which are paid with money.
#pragma once

#include <string>

#include "game/shop/data/ShopPlayer.h"
#include "game/util/Table.h"

namespace game {

struct MPaymentOne {
  std::string payment_id;
  std::string product_id, product_id_ios;  // in the stores of the platforms
  std::string name;                        // "|" breaks the line, in all texts
  int dia = 0;
  int price = 0;
  int priority = 0;  // higher ones come first
  std::optional<Date> start_date, end_date;
  int n = 0;                                    // without an end date: days since the player began
  int buy_limit = 0;                            // below 1: none
  bool reset_month = false, reset_day = false;  // which purchases count
  int icon = 0;
  std::string info;
  int tab_name = 0;
  std::string buy_info;
  int campaign_id = 0;       // without either: since the campaign reached the player ...
  int campaign_limit_n = 0;  // ... for so many seconds
  int subscription_id = 0;   // above 0: only for those with a pass
  bool subscription_recommended = false;

  static void Columns(ColumnList<MPaymentOne>& columns);
  void Finish() { campaign_limit_n = ClampToInt(std::int64_t{campaign_limit_n} * Date::DAY); }

  std::optional<Date> EndDate(const ShopPlayer& player) const;
  bool IsValid(const ShopPlayer& player) const;  // on sale now; both ends count
};

class MPayment : public KeyedTable<MPayment, MPaymentOne, &MPaymentOne::payment_id> {
 public:
  using One = MPaymentOne;

  std::vector<Row<One>> GetDict(const ShopPlayer& player) const {  // those on sale
    return Where([&](const One& one) { return one.IsValid(player); });
  }
};

}  // namespace game
