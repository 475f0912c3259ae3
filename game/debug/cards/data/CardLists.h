// The orders in which the card tools show the cards of the table, and where they say a card comes from.
#pragma once

#include <string>
#include <vector>

#include "game/card/data/MCard.h"

namespace game {

class MEventPointReward;
class MEventSchedule;
class MGachaDrop;
class MGachaGoods;
class MTradeGoods;
class MTradeGroup;

namespace cardtools {

using Cards = std::vector<Row<MCardOne>>;

enum class SortType { CARD_ID = 0, RARITY = 1, NUM = 2 };

// A list has an entry for each picture: the card's id × 10, and one more for the picture in full bloom.
inline constexpr int ENTRIES_PER_ID = 10;
std::vector<int> PictureEntries(Cards cards, SortType order);

Cards NewestFirst(Cards cards);
// Among cards of one day the rarer come first, and those that are parked in the far future come last.
Cards NewestOfCharacterFirst(Cards cards);

struct SourceTables {
  const MEventPointReward* pointRewards;  // a world without events has neither this nor the next
  const MEventSchedule* events;
  const MGachaDrop& prizes;
  const MGachaGoods& draws;
  const MTradeGoods& trades;
  const MTradeGroup& tradeGroups;
};
std::string SourceOf(const MCardOne& card, const SourceTables& tables);

}  // namespace cardtools
}  // namespace game
