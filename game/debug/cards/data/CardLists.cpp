/*
 * Orders card rows for the card tools' lists and words the place a card comes from. The order
 * functions take their rows by value and chain sorts, so the last sort gives the main key and the
 * ones before it settle ties. SourceOf asks one source after another and returns the first text
 * that isn't empty, so the order of its questions is the priority of the answers.
 */
#include "game/debug/cards/data/CardLists.h"

#include <algorithm>

#include "game/card/data/CardRarity.h"
#include "game/event/data/MEventPointReward.h"
#include "game/event/data/MEventSchedule.h"
#include "game/gacha/data/MGachaDrop.h"
#include "game/gacha/data/MGachaGoods.h"
#include "game/shop/data/MTradeGoods.h"
#include "game/shop/data/MTradeGroup.h"

namespace game::cardtools {
namespace {

constexpr int CONST_GACHA_ID = 2000, NORMAL_GACHA_ID = 1000;
constexpr int PARKED_AFTER = 20990000, NEVER = 99999999;  // day numbers

// A card without a day counts as 0, older than any dated one, so NewestFirst puts it at the end.
int ReleaseDay(const Row<MCardOne>& card) {
  return card->implementation ? card->implementation->ToDayInt() : 0;
}

// The row whose draw or trade begins first; of several on one day the first of the table.
template <class One, class Owner>
Row<One> Earliest(const std::vector<Row<One>>& rows, Owner ownerOf) {
  // A row whose owner or start day is missing gets NEVER. It loses to a dated row but is still
  // returned when there is none, so callers have to look up the owner again and test it.
  const auto first = std::ranges::min_element(rows, {}, [&](const Row<One>& row) {
    const auto owner = ownerOf(*row);
    return owner && owner->start_date ? owner->start_date->ToDayInt() : NEVER;
  });
  return first == rows.end() ? nullptr : *first;
}

bool IsPrize(int card_id, int gacha_id, const MGachaDrop& prizes) {
  return prizes.First([=](const auto& one) { return one.gacha_id == gacha_id && one.card_id == card_id; }) !=
         nullptr;
}

// Once a reward row is found the text isn't empty, even if the event is missing, so SourceOf stops
// here.
std::string EventOf(int card_id, const SourceTables& tables) {
  if (!tables.pointRewards) return {};
  const auto reward = tables.pointRewards->First([=](const auto& one) { return one.card_id == card_id; });
  if (!reward) return {};
  const auto event = tables.events ? tables.events->Get(reward->event_id) : nullptr;
  return (event ? event->name : "無該活動") + " 報酬";
}

std::string PickUpOf(int card_id, const SourceTables& tables) {
  const auto prize = Earliest(
      tables.prizes.Where([=](const auto& one) { return one.pick_up == 1 && one.card_id == card_id; }),
      [&](const auto& one) { return tables.draws.GetOne(one.gacha_id); });
  if (!prize) return {};
  const auto draw = tables.draws.GetOne(prize->gacha_id);
  return (draw ? draw->name : "該当スカウト無し") +
         (IsPrize(card_id, CONST_GACHA_ID, tables.prizes) ? " 恒常投入中" : "");
}

std::string TradeOf(int card_id, const SourceTables& tables) {
  const auto groupOf = [&](const auto& one) { return tables.tradeGroups.Get(one.group_id); };
  const auto goods =
      Earliest(tables.trades.Where([=](const auto& one) { return one.dst_card_id == card_id; }), groupOf);
  // Without goods or group the text stays empty, and SourceOf falls back to its last wording.
  const auto group = goods ? groupOf(*goods) : nullptr;
  return group ? group->name + " 交換所" : "";
}

}  // namespace

std::vector<int> PictureEntries(Cards cards, SortType order) {
  cards = SortedBy(std::move(cards), &MCardOne::card_id);
  // The ids stay in order within a rarity only as long as SortedBy keeps equal rows in place.
  if (order == SortType::RARITY) cards = SortedBy(std::move(cards), &MCardOne::rarity);
  std::vector<int> entries;
  for (const Row<MCardOne>& card : cards) {
    entries.push_back(card->card_id * ENTRIES_PER_ID);
    // Card 123 below SSR gives 1230 and 1231; an SSR with a movie gives just 1230.
    if (card->rarity < CardRarity::SSR || card->movie_id < 1) entries.push_back(entries.back() + 1);
  }
  return entries;
}

Cards NewestFirst(Cards cards) {
  // Reversing a stable ascending sort also turns round the cards of one day: A and B of day 5 and
  // C of day 7 become C, B, A. NewestOfCharacterFirst relies on this, as it sorts by ascending
  // rarity beforehand.
  std::ranges::stable_sort(cards, {}, ReleaseDay);
  std::ranges::reverse(cards);
  return cards;
}

Cards NewestOfCharacterFirst(Cards cards) {
  cards = NewestFirst(SortedBy(std::move(cards), &MCardOne::rarity));
  std::ranges::stable_partition(cards, [](const auto& card) { return ReleaseDay(card) <= PARKED_AFTER; });
  return cards;
}

std::string SourceOf(const MCardOne& card, const SourceTables& tables) {
  const int id = card.card_id;
  std::string source = EventOf(id, tables);
  // Draws and trades are looked up just for cards that have a release day.
  if (source.empty() && card.implementation) source = PickUpOf(id, tables);
  if (!source.empty()) return source;
  if (IsPrize(id, CONST_GACHA_ID, tables.prizes)) return "恒常スカウト投入中";
  if (IsPrize(id, NORMAL_GACHA_ID, tables.prizes)) return "ノーマルスカウト投入中";
  if (card.implementation) source = TradeOf(id, tables);
  return source.empty() ? "何らかの限定/未投入" : source;
}

}  // namespace game::cardtools
