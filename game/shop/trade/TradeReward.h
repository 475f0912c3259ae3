// What goods of the trade shop give, as the player is shown it.
#pragma once

#include <optional>
#include <string>

#include "game/shop/data/TradeRules.h"

namespace game {

struct TradeReward {
  explicit TradeReward(const MTradeGoodsOne& goods);

  trade::Destination kind;
  int id = 0;
  bool isKnown = true;  // to its table
  std::string name, info;
  int rarity = 0;           // of a card
  int quantity = 0;         // of items or coins in one piece
  std::optional<int> held;  // of the same
  std::string still;        // the address of a background's or poster's picture
  bool isOwned = false;     // an outfit or a poster
  bool isTaken = false;     // such a thing that waits in the present box, or an owned background or story
};

std::string TradePeriodText(const std::optional<Date>& end, const Date& today);

// Whether so many more copies of a card, with those owned and those in the present box, would be too many.
bool CheckLimitOverCard(int card_id, int pieces);

}  // namespace game
