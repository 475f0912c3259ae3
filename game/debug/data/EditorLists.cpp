/*
 * Filters and orders table rows for the debug editors, and works out the small values shown beside
 * them. The list functions read the tables and return new vectors, keeping no state between calls.
 * Where rows tie, the order comes from the second half of a sort key or from the stable sort, so
 * changing a key or moving a reversal changes what a tester sees first.
 */
#include "game/debug/data/EditorLists.h"

#include <limits>

#include "game/util/Kinds.h"

namespace game::EditorLists {
namespace {

bool IsWithin(int id, int first, int end) {
  return first <= id && id < end;
}

int DayOf(const std::optional<Date>& date) {
  return date ? date->ToDayInt() : 0;
}

bool Passes(const MGachaGoods::One& goods, GachaType filter, const Date& now) {
  const GachaType own = goods.gacha_type == MGachaGoods::Type::BIRTHDAY ? GachaType::BIRTHDAY
                        : goods.gacha_type == MGachaGoods::Type::EVENT  ? GachaType::EVENT
                                                                        : GachaType::OTHER;
  if (filter != GachaType::NOW) return filter == GachaType::ALL || filter == own;
  // A missing start or end is replaced by now itself, so an open side doesn't exclude the draw.
  return goods.start_date.value_or(now) <= now && now <= goods.end_date.value_or(now);
}

// `below` counts the rarities down from the highest on offer.
int PointsFor(const MGachaCase::One& gacha, int below) {
  if (below == 0) return gacha.m_point;
  if (gacha.trade_type == 0 || below > 2) return CeilingCard::NO_RATE;
  // This has to come before the division: without a trade row or an SSR rate the price is 0.
  if (!gacha.trade || gacha.trade->ssr_rate == 0) return 0;
  const int rate = below == 1 ? gacha.trade->sr_rate : gacha.trade->r_rate;
  // With 200 points, an SR rate of 10 and an SSR rate of 100, an SR card costs 20. The product is
  // taken in 64 bits, as it may not fit an int.
  return ClampToInt(std::int64_t{gacha.m_point} * rate / gacha.trade->ssr_rate);
}

}  // namespace

int Stepped(int value, int step, int least, int most) {
  const int sum = ClampToInt(std::int64_t{value} + step);
  // Just the bound that lies in the direction of the step applies, so a value outside the range
  // isn't pulled in at once: 5 with a step of 1 in 10 to 99 becomes 6.
  return step > 0 ? std::min(sum, most) : std::max(sum, least);
}

// --- Items ---

bool IsEventTicket(int item_id) {
  return item_id % 10 == 1;
}
bool IsEventPoint(int item_id) {
  return item_id % 10 == 2;
}

OtherItemType OtherTypeOf(const MItem::One& item) {
  using enum OtherItemType;
  // Any item with a kind of its own is OTHER, whatever its id. ItemsOfTab counts on this to put
  // the kinds above STORY_UNLOCK on the OTHER tab.
  if (item.item_type != OTHER_KIND) return OTHER;
  if (item.item_id < 500'000) return EVENT_ITEM;
  if (IsWithin(item.item_id, 500'000, 600'000)) return BINGO_PT;
  if (IsWithin(item.item_id, 1'000'000, 2'000'000)) return BIRTHDAY_PT;
  return IsWithin(item.item_id, 3'000'000, 4'000'000) ? BIRTHDAY_ITEM : OTHER;
}

std::vector<Row<MItem::One>> ItemsOfTab(const MItem& items, int kind, OtherItemType other) {
  const auto isOnTab = [=](const MItem::One& item) {
    if (kind != OTHER_KIND) return item.item_type == kind;
    const bool hasNoTab = item.item_type == OTHER_KIND || item.item_type > UseItemType::STORY_UNLOCK;
    return hasNoTab && OtherTypeOf(item) == other;
  };
  std::vector<Row<MItem::One>> rows = SortedBy(items.Where(isOnTab), &MItem::One::item_id);
  if (kind == OTHER_KIND && (other == OtherItemType::EVENT_ITEM || other == OtherItemType::BINGO_PT))
    std::ranges::reverse(rows);
  return rows;
}

// --- Draw points ---

std::vector<int> CeilingCases(const MGachaGoods& goods, const MGachaCase& cases, GachaType filter,
                              const Date& now) {
  auto rows = goods.Where([&](const MGachaGoods::One& one) {
    return cases.CheckPointGage(one.gacha_id) && Passes(one, filter, now);
  });
  std::ranges::stable_sort(rows, {}, [=](const Row<MGachaGoods::One>& one) {
    // Draws that run now follow their own sort number, the rest their last day, where a missing
    // one counts as 0. On a tie the later start goes first, until the reversal below turns that
    // round.
    return std::pair(filter == GachaType::NOW ? one->sort : DayOf(one->end_date), -DayOf(one->start_date));
  });
  std::vector<int> ids;
  for (const auto& one : rows) {
    // Repeats are dropped before the reversal, so a draw is placed by its earliest end. If A ends
    // on days 10 and 30 and B on 20, the result is B, A; reversing first would give A, B.
    if (std::ranges::count(ids, one->gacha_id) == 0) ids.push_back(one->gacha_id);
  }
  if (filter != GachaType::NOW) std::ranges::reverse(ids);
  return ids;
}

std::vector<CeilingCard> CeilingCards(const MGachaCase::One& gacha, const MGachaDrop& drops) {
  const auto isOnOffer = [&](const MGachaDrop::One& one) {
    return one.gacha_id == gacha.id && (one.pick_up == 1 || one.scout_trade == 1) &&
           one.rarity >= gacha.trade_rarity;
  };
  // The descending order makes the front row the highest rarity, from which PointsFor counts down.
  const auto rows = SortedBy(drops.Where(isOnOffer), &MGachaDrop::One::rarity, std::greater<>());
  std::vector<CeilingCard> cards;
  for (const auto& one : rows)
    cards.push_back({one->card_id, one->rarity, PointsFor(gacha, rows.front()->rarity - one->rarity)});
  return cards;
}

// --- Events and friends ---

bool IsRunning(const MEventSchedule::One& run, const Date& now) {
  return run.event_start <= now && now <= run.event_end;
}

std::vector<Row<MEventSchedule::One>> FromToday(std::vector<Row<MEventSchedule::One>> runs, const Date& now) {
  std::ranges::stable_sort(runs, {}, [](const auto& run) { return run->event_start.ToDayInt(); });
  auto nearest = runs.begin(), running = runs.end();
  int best = std::numeric_limits<int>::max();
  for (auto run = runs.begin(); run != runs.end(); ++run) {
    const int distance = std::abs((*run)->event_start.ToDayInt() - now.ToDayInt());
    // On equal distance the earlier run stays the nearest.
    if (distance >= best) continue;
    best = distance;
    nearest = run;
    if (IsRunning(**run, now)) running = run;
  }
  // A running event goes before a nearer one that isn't running. On day 10, with starts on 2
  // (over), 4 (still running) and 9 (over), the ring is 4, 9, 2.
  std::rotate(runs.begin(), running == runs.end() ? nearest : running, runs.end());
  return runs;
}

std::string_view BonusRankLabel(int friendCount) {
  constexpr int STEPS[] = {1, 5, 15, 30, 50};
  constexpr std::string_view LABELS[] = {"-", "1", "2", "3", "4", "5"};
  // The index is the number of steps reached: 0 friends give "-", 4 give "1", 5 give "2" and 50
  // give "5". LABELS therefore needs one entry more than STEPS.
  return LABELS[std::ranges::upper_bound(STEPS, friendCount) - std::begin(STEPS)];
}

}  // namespace game::EditorLists
