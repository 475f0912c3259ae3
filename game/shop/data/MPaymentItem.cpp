/*
 * Reads the goods sold for jewels or gold, and picks those to show a player. GetType joins three
 * tests: the tab, the sale period from IsValid, and the purchase limit from LimitCheck.
 * CheckGuideToShop works apart from them and looks only at the ranks just gained.
 */
#include "game/shop/data/MPaymentItem.h"

#include "game/util/Clocks.h"

namespace game {

void MPaymentItemOne::Columns(ColumnList<MPaymentItemOne>& columns) {
  using One = MPaymentItemOne;
  // Only a text that parses to 1 sets the flag; other numbers leave it false.
  const auto isOne = [](bool& value, std::string_view text) { value = Util::ParseInt(text) == 1; };
  columns("id", &One::id)("price", &One::price)("gold", &One::gold)("place", &One::place)("icon", &One::icon);
  columns("priority", &One::priority)("start_date", &One::start_date)("end_date", &One::end_date);
  columns("n", &One::n)("buy_limit", &One::buy_limit);
  columns.Add("reset_month", &One::reset_month, isOne).Add("reset_day", &One::reset_day, isOne);
  columns("comment", &One::comment)("name", &One::name)("pre_comment", &One::pre_comment);
  columns("pre_mode", &One::pre_mode)("settype", &One::settype)("rank", &One::rank)("rank_n", &One::rank_n);
  columns("tab_name", &One::tab_name)("tab_value", &One::tab_value);
}

// A fixed end goes first, then n days from the player's start, then rank_n hours from reaching the
// rank. With rank 20 and rank_n 48, the offer ends 48 hours after the player reached rank 20.
std::optional<Date> MPaymentItemOne::EndDate(const ShopPlayer& player) const {
  if (end_date) return end_date;
  if (n > 0) return player.GetStartTimePlus_N_Day(n);
  if (rank_n < 1) return std::nullopt;
  const std::int64_t begin = player.GetRankUpTime(rank);
  // A rank not yet reached has no begin. nullopt would stand for no end here, so a date is
  // returned instead.
  return begin > 0 ? ShopPlayer::CalendarDate(begin) + rank_n * Date::HOUR : Util::INVALID_MEAN_TIME;
}

// The sample server decides for itself, in IsOnSale (sample/server/rules/Shop.cpp).
bool MPaymentItemOne::IsValid(const ShopPlayer& player) const {
  const Date now = Util::JapaneseDate();
  const std::optional<Date> end = EndDate(player);
  return !(start_date && now < *start_date) && !(end && *end < now);
}

int MPaymentItem::LimitCheck(const One& one, const ShopPlayer& player) {
  const ShopPurchases bought = player.GetItemShop(one.id);
  // The daily count goes before the monthly one if both flags are set; with neither, all purchases
  // count.
  const int count = one.reset_day ? bought.d_cnt : one.reset_month ? bought.m_cnt : bought.cnt;
  // With a limit of 3, a count of 3 is still OK and 4 is over, so goods bought up to their limit
  // stay in the list.
  return one.buy_limit != 0 && count > one.buy_limit ? OVER_LIMIT : OK;
}

std::vector<int> MPaymentItem::GetType(int place, const ShopPlayer& player) const {
  return KeysWhere([&](const One& one) {
    return one.place == place && one.IsValid(player) && LimitCheck(one, player) == OK;
  });
}

// beforeLv is left out and afterLv included: going from 9 to 12 looks at ranks 10, 11 and 12, and
// an offer for 12 goes before one for 10. Gives nullptr if no offer fits.
Row<MPaymentItemOne> MPaymentItem::CheckGuideToShop(int beforeLv, int afterLv) const {
  const std::vector<Row<One>> offers = SortedBy(
      Where([=](const One& one) { return one.rank > 0 && one.rank > beforeLv && one.rank <= afterLv; }),
      &One::rank, std::greater<>());
  return offers.empty() ? nullptr : offers.front();
}

}  // namespace game
