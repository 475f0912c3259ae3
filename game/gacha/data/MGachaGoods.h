// Draws that players can buy: what each costs, and when it is on sale.
#pragma once

#include <string>

#include "game/gacha/data/GachaPurse.h"
#include "game/gacha/data/MGachaMax.h"
#include "game/master/data/MItem.h"

namespace game {

struct MGachaGoodsOne {
  int goods_id = 0;
  int gacha_id = 0;  // the case
  std::string name;
  std::string webpage_goods_name;
  int price_rm = 0;  // in paid jewels
  int price_mc = 0;  // in jewels of any kind
  int price_fp = 0;  // in friend points
  int ticket_item_id = 0, ticket_item_qty = 0;
  int lot_count = 0;       // draws
  int lot_count_type = 0;  // an MGachaGoods::LotCountType
  int buy_limit = 0;       // below 1: none
  bool is_daily_reset = false;
  int gacha_type = 0;  // an MGachaGoods::Type
  std::string info_url, info_url_code;
  std::optional<Date> start_date, end_date;
  int ssr_change_per = 0;
  int sort = 0;
  int relot_rank = 0;              // 4 marks the button with SR, 5 with SSR
  int require_gacha_goods_id = 0;  // must have been bought first
  int time_limit_hour = 0;         // since the player began
  std::string date_description;
  std::string description;
  int n_point = 0;  // above 0: sold out, it still stands there while the case holds draw points
  int tables = 0;   // a group of MGachaTables
  int bd_item_id = 0, bd_item_qty = 0;
  int select_gacha = 0;          // above 0: the player picks the card
  bool can_use_benefit = false;  // a pass can pay for it
  int campaign_id = 0;
  int campaign_limit_hour = 0;  // in seconds
  bool tutorial = false;
  int omake_group_id = 0;

  // What the prices rest on in other tables.
  Row<MGachaMaxOne> max;
  Row<MItemOne> ticket;

  static void Columns(ColumnList<MGachaGoodsOne>& columns);
  void Finish() { campaign_limit_hour = ClampToInt(std::int64_t{campaign_limit_hour} * Date::HOUR); }

  bool IsValid() const;  // on sale now; both ends count
  bool IsNormalLotCountType() const;
  bool IsGachaMaxLotCountType() const;

  // For goods that draw as often as the player can pay for, everything follows from the purse.
  int LotCount(const GachaPurse& purse) const;
  int PriceRM(const GachaPurse& purse) const { return PriceOf(purse, price_rm, &MGachaMaxOne::price_rm); }
  int PriceMC(const GachaPurse& purse) const { return PriceOf(purse, price_mc, &MGachaMaxOne::price_mc); }
  int PriceFP(const GachaPurse& purse) const { return PriceOf(purse, price_fp, &MGachaMaxOne::price_fp); }
  int TicketItemQty(const GachaPurse& purse) const {
    return PriceOf(purse, ticket_item_qty, &MGachaMaxOne::ticket_item_qty);
  }
  int TicketItemID() const;
  // Of several one is paid: in tickets, friend points, paid jewels or jewels of any kind, in this order.
  int Price(const GachaPurse& purse) const;

  bool IsRM(const GachaPurse& purse) const { return PriceRM(purse) > 0; }
  bool IsMC(const GachaPurse& purse) const { return PriceMC(purse) > 0; }
  bool IsRMorMC(const GachaPurse& purse) const { return IsRM(purse) || IsMC(purse); }
  bool IsFP(const GachaPurse& purse) const;
  bool IsTicket(const GachaPurse& purse) const { return ticket && TicketItemQty(purse) > 0; }
  bool IsRunnable(const GachaPurse& purse) const;  // the player can pay it
  std::string IconAddress(const GachaPurse& purse) const;

  std::string InfoURL(std::string_view pattern) const;  // the text gacha_info_url_release

 private:
  int PriceOf(const GachaPurse& purse, int price, int MGachaMaxOne::* unit_price) const;
};

class MGachaGoods : public KeyedTable<MGachaGoods, MGachaGoodsOne, &MGachaGoodsOne::goods_id> {
 public:
  using One = MGachaGoodsOne;

  struct Type {
    static constexpr int PREMIUM = 0, FRIEND = 1, EVENT = 2, BIRTHDAY = 3, COMUGACHA = 4, TUTORIAL = 5,
                         SSRFREE = 6, COMEBACK = 7, LEGEND = 8;
  };
  struct LotCountType {
    static constexpr int NORMAL = 0, GACHA_MAX = 1;
  };

  void Link(const std::shared_ptr<MGachaMax>& maxima, const MItem& items);  // older data has no maxima

  Row<One> GetOne(int gacha_id) const {
    return First([=](const One& one) { return one.gacha_id == gacha_id; });
  }
  std::vector<Row<One>> GetList(int gacha_id) const {
    return Where([=](const One& one) { return one.gacha_id == gacha_id; });
  }
  bool KeyCheck(int goods_id) const {  // buying it opens another one
    return First([=](const One& one) { return one.require_gacha_goods_id == goods_id; }) != nullptr;
  }
  Row<One> GetTutorial() const {
    return First([](const One& one) { return one.tutorial && one.IsValid(); });
  }
};

}  // namespace game
