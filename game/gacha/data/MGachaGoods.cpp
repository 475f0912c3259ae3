/*
 * Works out what a draw costs, how many cards it gives and whether the player can pay. Goods of
 * the GACHA_MAX kind take their numbers from a linked MGachaMax row and the purse, the others from
 * their own columns. Link has to run once both tables are loaded, since the maxima and tickets it
 * attaches decide which currency applies.
 */
#include "game/gacha/data/MGachaGoods.h"

#include "game/util/Clocks.h"

namespace game {

void MGachaGoodsOne::Columns(ColumnList<MGachaGoodsOne>& columns) {
  using One = MGachaGoodsOne;
  columns("id", &One::goods_id)("gacha_id", &One::gacha_id)("name", &One::name);
  columns("webpage_goods_name", &One::webpage_goods_name)("price_rm", &One::price_rm);
  columns("price_mc", &One::price_mc)("price_fp", &One::price_fp)("ticket_item_id", &One::ticket_item_id);
  columns("ticket_item_qty", &One::ticket_item_qty)("lot_count", &One::lot_count);
  columns("lot_count_type", &One::lot_count_type)("buy_limit", &One::buy_limit);
  columns.Flag("is_daily_reset", &One::is_daily_reset)("gacha_type", &One::gacha_type);
  columns("info_url", &One::info_url)("info_url_code", &One::info_url_code);
  columns("start_date", &One::start_date)("end_date", &One::end_date);
  columns("ssr_change_per", &One::ssr_change_per)("sort", &One::sort)("relot_rank", &One::relot_rank);
  columns("require_gacha_goods_id", &One::require_gacha_goods_id);
  columns("time_limit_hour", &One::time_limit_hour)("date_description", &One::date_description);
  columns("description", &One::description)("n_point", &One::n_point)("tables", &One::tables);
  columns("bd_item_id", &One::bd_item_id)("bd_item_qty", &One::bd_item_qty);
  columns("select_gacha", &One::select_gacha).Flag("can_use_benefit", &One::can_use_benefit);
  columns("campaign_id", &One::campaign_id)("campaign_limit_hour", &One::campaign_limit_hour);
  columns.Flag("tutorial", &One::tutorial)("omake_group_id", &One::omake_group_id);
}

bool MGachaGoodsOne::IsValid() const {
  const Date now = Util::JapaneseDate();
  // A missing date leaves its side of the period open.
  return !(start_date && now < *start_date) && !(end_date && *end_date < now);
}

bool MGachaGoodsOne::IsNormalLotCountType() const {
  return lot_count_type == MGachaGoods::LotCountType::NORMAL;
}
bool MGachaGoodsOne::IsGachaMaxLotCountType() const {
  return lot_count_type == MGachaGoods::LotCountType::GACHA_MAX;
}

// The currency is chosen from the raw columns of max, in the same order as in Price. Calling
// IsTicket or IsFP here instead would recurse without end, since they reach LotCount again through
// PriceOf.
int MGachaGoodsOne::LotCount(const GachaPurse& purse) const {
  if (!IsGachaMaxLotCountType()) return lot_count;
  if (!max) return 0;
  // These defaults keep the division valid when no currency has a price; the result is then
  // lower_limit, capped by upper_limit.
  int held = 0, price = 1;
  if (ticket && max->ticket_item_qty > 0) {
    held = purse.HaveItemNum(max->ticket_item_id), price = max->ticket_item_qty;
  } else if (max->price_fp > 0) {
    held = purse.friendPoint, price = max->price_fp;
  } else if (max->price_rm > 0) {
    held = purse.payment, price = max->price_rm;
  } else if (max->price_mc > 0) {
    held = purse.coin, price = max->price_mc;
  }
  // Only whole prices count: 7 tickets at 2 each with a multiple of 10 give 3 * 10 = 30 draws. The
  // product is taken in 64 bits so that a large purse cannot overflow it.
  const std::int64_t affordable = std::int64_t{held / price} * max->multiple;
  // A player who can afford nothing still sees lower_limit draws, and IsRunnable then compares the
  // purse with their price.
  return std::min(max->upper_limit, std::max(max->lower_limit, ClampToInt(affordable)));
}

int MGachaGoodsOne::PriceOf(const GachaPurse& purse, int price, int MGachaMaxOne::* unit_price) const {
  if (!IsGachaMaxLotCountType()) return price;
  if (!max || max->multiple == 0) return 0;
  // Turns draws back into a price: 30 draws at 2 tickets per 10 cost 2 * 30 / 10 = 6. Multiplying
  // before dividing keeps the fraction until the end.
  return ClampToInt(std::int64_t{(*max).*unit_price} * LotCount(purse) / max->multiple);
}

int MGachaGoodsOne::TicketItemID() const {
  if (!IsGachaMaxLotCountType()) return ticket_item_id;
  return max ? max->ticket_item_id : 0;
}

int MGachaGoodsOne::Price(const GachaPurse& purse) const {
  if (IsTicket(purse)) return TicketItemQty(purse);
  if (IsFP(purse)) return PriceFP(purse);
  return IsRM(purse) ? PriceRM(purse) : PriceMC(purse);
}

bool MGachaGoodsOne::IsFP(const GachaPurse& purse) const {
  // Friend draws count as paid in friend points even when they are free.
  return PriceFP(purse) > 0 || gacha_type == MGachaGoods::Type::FRIEND;
}

bool MGachaGoodsOne::IsRunnable(const GachaPurse& purse) const {
  // The order of currencies must match Price, or the amount held would be compared with a price in
  // another currency.
  const int held = IsTicket(purse) ? purse.HaveItemNum(TicketItemID())
                   : IsFP(purse)   ? purse.friendPoint
                   : IsRM(purse)   ? purse.payment
                                   : purse.coin;
  return held >= Price(purse);
}

std::string MGachaGoodsOne::IconAddress(const GachaPurse& purse) const {
  if (IsTicket(purse)) return Format("item_{0}", ticket->icon);
  if (IsFP(purse)) return "common_3";
  return IsRMorMC(purse) ? "common_2" : "";
}

std::string MGachaGoodsOne::InfoURL(std::string_view pattern) const {
  return info_url_code.empty() ? info_url : Format(pattern, info_url_code);
}

void MGachaGoods::Link(const std::shared_ptr<MGachaMax>& maxima, const MItem& items) {
  for (const auto& [id, one] : dict) {
    one->max = maxima ? maxima->GetByGachaGoodsID(id) : nullptr;
    // The ticket comes after max, because TicketItemID reads max for GACHA_MAX goods.
    one->ticket = one->TicketItemID() > 0 ? items.Get(one->TicketItemID()) : nullptr;
  }
}

}  // namespace game
