/*
 * Reads the packs of jewels from the master table and decides whether a pack is on sale for a
 * given player. IsValid compares the Japanese date with start_date and with the end that EndDate
 * works out, and a missing date leaves that side open.
 */
#include "game/shop/data/MPayment.h"

#include "game/util/Clocks.h"

namespace game {

// The column "id" fills payment_id, the key of the table. campaign_limit_n is read in days, and
// Finish turns it into seconds.
void MPaymentOne::Columns(ColumnList<MPaymentOne>& columns) {
  using One = MPaymentOne;
  columns("id", &One::payment_id)("product_id", &One::product_id)("product_id_ios", &One::product_id_ios);
  columns("name", &One::name)("dia", &One::dia)("price", &One::price)("priority", &One::priority);
  columns("start_date", &One::start_date)("end_date", &One::end_date)("n", &One::n);
  columns("buy_limit", &One::buy_limit).Flag("reset_month", &One::reset_month);
  columns.Flag("reset_day", &One::reset_day)("icon", &One::icon)("info", &One::info);
  columns("tab_name", &One::tab_name)("buy_info", &One::buy_info)("campaign_id", &One::campaign_id);
  columns("campaign_limit_n", &One::campaign_limit_n)("subscription_id", &One::subscription_id);
  columns.Flag("subscription_recommended", &One::subscription_recommended);
}

// The first rule that applies wins: a fixed end, then n days from the player's start, then the
// campaign's length. No rule at all means no end.
std::optional<Date> MPaymentOne::EndDate(const ShopPlayer& player) const {
  if (end_date) return end_date;
  if (n > 0) return player.GetStartTimePlus_N_Day(n);
  if (campaign_limit_n < 1) return std::nullopt;
  const std::int64_t begin = player.CheckCampaign(campaign_id);
  // A campaign that has not reached the player must not give nullopt, which IsValid would take as
  // a sale without end.
  return begin > 0 ? ShopPlayer::CalendarDate(begin + campaign_limit_n) : Util::INVALID_MEAN_TIME;
}

bool MPaymentOne::IsValid(const ShopPlayer& player) const {
  const Date now = Util::JapaneseDate();
  const std::optional<Date> end = EndDate(player);
  return !(start_date && now < *start_date) && !(end && *end < now);
}

}  // namespace game
