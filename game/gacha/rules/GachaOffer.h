// What the draw screen offers a player: which goods, on which button, and which cards for points or tickets.
#pragma once

#include <array>
#include <optional>
#include <vector>

#include "game/gacha/data/MGachaCase.h"
#include "game/gacha/data/MGachaGoods.h"

namespace game::recruit {

struct DailyScout {
  static constexpr int NORMALSCOUT = 100001, JEWELSCOUT = 200000;  // goods
  static constexpr int NORMAL_CASE = 1000, JEWEL_CASE = 2000;      // whose banners carry their marks
};
inline constexpr int NUM_OF_GACHA_GOODS_BUTTONS = 4;
inline constexpr int LOT_COUNT_01 = 1, LOT_COUNT_10 = 10, LOT_COUNT_30 = 30;
inline constexpr int COMEBACK_CAMPAIGN = 300;  // its end differs from player to player

Row<MGachaGoods::One> FindGoods(int goods_id);
Row<MGachaCase::One> FindCase(int gacha_id);

struct Offer {
  engine::OrderedMap<int, std::vector<int>> goods;  // by case
  std::optional<Date> comebackEnd;
};
Offer ListOffer(const Date& now);
std::optional<int> FirstCase(const std::vector<int>& cases);  // by priority, if any has one

using ButtonGoods = std::array<int, NUM_OF_GACHA_GOODS_BUTTONS>;  // 0: none
ButtonGoods PlaceOnButtons(const std::vector<int>& goods);

bool IsBelowLimit(const MGachaGoods::One& goods);  // as the server last counted, with the draws since
bool IsSoldOut(int gacha_id);                      // for good
bool PassPaysFor(const MGachaGoods::One& goods);
inline bool IsBirthdayType(int type) {
  return type == MGachaGoods::Type::BIRTHDAY || type == MGachaGoods::Type::LEGEND;
}

// --- Tickets ---

bool TicketExpires(int item_id);
bool HoldsExpiringTicket(int gacha_id);
std::vector<int> SelectTicketCards(int gacha_id, const Date& now);

// --- Draw points ---

int HeldPoints(int gacha_id);
int RarityOf(int card_id);                     // 0 without a row
std::vector<int> ExchangeCards(int gacha_id);  // the newest first
int TopRarity(int gacha_id);                   // of the cards that points buy
bool HasReachedPrice(int gacha_id, int pointsBefore);

}  // namespace game::recruit
