/*
 * Holds the rules of the trade shop as functions without state: rows, the current date and
 * callbacks for the player's counts all come from the caller, so an answer is good only for that
 * moment. OpenGroups picks and orders the counters. ListedGoods does the same for the goods at one
 * counter, built on IsOpen, IsUnlocked and IsSoldOut.
 */
#include "game/shop/data/TradeRules.h"

#include <algorithm>
#include <tuple>

#include "game/util/Kinds.h"

namespace game::trade {
namespace {

constexpr int BLOCK_FIRST = 1000, BLOCK_LAST = 4999;  // these groups stand in the order of their ends
constexpr int WEEK_BEGINS = 5;                        // o'clock on Monday

// With two dates the earlier wins, with one that one. An empty result means that neither ends.
std::optional<Date> EarlierEnd(const MTradeGoodsOne& goods, const MTradeGroupOne& group) {
  if (goods.end_date && group.end_date) return std::min(*goods.end_date, *group.end_date);
  return goods.end_date ? goods.end_date : group.end_date;
}

Date Midnight(const Date& date) {
  return DateSetter(date).Hour(0).Minute(0).Second(0).Date();
}

Date EndOfWeek(const Date& now) {
  constexpr int MONDAY = 1, NEXT_MONDAY = 8;
  // Monday at 4:00 still belongs to the old week: 0 days are added and it ends that day at
  // 4:59:59. From 5:00 on, 8 - 1 = 7 days lead to the next Monday at 4:59:59.
  const int days = now.Week() == MONDAY && now.Hour() < WEEK_BEGINS ? 0 : NEXT_MONDAY - now.Week();
  return Midnight(now) + (days * Date::DAY + WEEK_BEGINS * Date::HOUR - 1);
}

Date EndOfMonth(const Date& now) {
  constexpr int MONTHS = 12;
  DateSetter first(Midnight(now));
  // Goes to the first of the next month and back one second. In December 12 / 12 adds a year and
  // 12 % 12 + 1 gives January. The day becomes 1 before the month changes, so 31 January never
  // passes through a 31 February.
  return first.Day(1).Year(now.Year() + now.Month() / MONTHS).Month(now.Month() % MONTHS + 1).Date() - 1;
}

}  // namespace

Destination DestinationOf(const MTradeGoodsOne& goods) {
  if (goods.dst_item_id > 0) return Destination::ITEM;
  if (goods.dst_card_id > 0) return Destination::CARD;
  if (goods.dst_avatar_id > 0) return Destination::AVATAR;
  if (goods.dst_story_id > 0) return Destination::STORY;
  if (goods.dst_money > 0) return Destination::MONEY;
  if (goods.dst_achievement_id > 0) return Destination::ACHIEVEMENT;
  if (goods.dst_bg_id > 0) return Destination::BACKGROUND;
  return goods.dst_poster_id > 0 ? Destination::POSTER : Destination::NONE;
}

bool IsOpen(const MTradeGroupOne& group, const Date& now) {
  return Date::BetweenDate(now, group.start_date, group.end_date);
}

// Of the group only the end is tested here, not the start; a group that came from OpenGroups has
// passed both.
bool IsOpen(const MTradeGoodsOne& goods, const MTradeGroupOne& group, const Date& now) {
  return Date::BetweenDate(now, goods.start_date, EarlierEnd(goods, group));
}

std::vector<Row<MTradeGroupOne>> OpenGroups(const MTradeGroup& groups, const Date& now) {
  auto open = groups.Where([&](const MTradeGroupOne& one) { return IsOpen(one, now); });
  std::ranges::sort(open, {}, [](const Row<MTradeGroupOne>& one) {
    const int id = one->group_id;
    // Groups 1000 to 4999 share the first key, so their ends decide: 3000 ending on the 5th stands
    // before 1200 ending on the 9th, and 5000 after both. An empty end sorts before any date, and
    // the id settles ties.
    return std::tuple(id >= BLOCK_FIRST && id <= BLOCK_LAST ? BLOCK_FIRST : id, one->end_date, id);
  });
  return open;
}

std::optional<Date> ShownEnd(const MTradeGoodsOne& goods, const MTradeGroupOne& group, const Date& now) {
  // A real end wins even if the counts begin anew sooner.
  if (const std::optional<Date> end = EarlierEnd(goods, group)) return end;
  if (group.limit_reset_type == TradeResetType::WEEK) return EndOfWeek(now);
  if (group.limit_reset_type == TradeResetType::MONTH) return EndOfMonth(now);
  return std::nullopt;
}

bool IsUnlocked(const MTradeGoodsOne& goods, const Traded& traded) {
  // With a reason_count of 3 the goods appear after the third trade of reason_id.
  return goods.reason_id < 1 || traded(goods.reason_id) >= goods.reason_count;
}

bool IsSoldOut(const MTradeGoodsOne& goods, const Traded& traded) {
  return goods.limit > 0 && traded(goods.goods_id) >= goods.limit;
}

std::vector<Row<MTradeGoodsOne>> ListedGoods(const MTradeGoods& goods, const MTradeGroupOne& group,
                                             const Date& now, const Traded& traded,
                                             const std::function<bool(int)>& isCardFull) {
  auto listed = goods.Where([&](const MTradeGoodsOne& one) {
    return one.group_id == group.group_id && IsOpen(one, group, now) && IsUnlocked(one, traded);
  });
  std::ranges::sort(listed, {}, [&](const Row<MTradeGoodsOne>& one) {
    const bool isGone = IsSoldOut(*one, traded) || (one->dst_card_id > 0 && isCardFull(one->dst_card_id));
    // False sorts before true, which puts what is gone last. The unique goods_id fixes the order
    // among equal sort_index values. The key is worked out anew for comparisons, so both callbacks
    // must answer the same throughout the sort.
    return std::tuple(isGone, one->sort_index, one->goods_id);
  });
  return listed;
}

int Most(const MTradeGoodsOne& goods, int held, int traded) {
  // Holding 25 at a price of 10 affords 2; with a limit of 3 and 2 already traded, 1 is left.
  const int affordable = goods.src_item_qty > 0 ? held / goods.src_item_qty : 0;
  return goods.limit > 0 ? std::min(affordable, goods.limit - traded) : affordable;
}

}  // namespace game::trade
