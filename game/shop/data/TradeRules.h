// What the trade shop lists, in which order and until when. Dates are those of the calendar clock.
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "game/shop/data/MTradeGoods.h"
#include "game/shop/data/MTradeGroup.h"

namespace game::trade {

enum class Destination { NONE, ITEM, CARD, AVATAR, STORY, MONEY, ACHIEVEMENT, BACKGROUND, POSTER };
Destination DestinationOf(const MTradeGoodsOne& goods);

bool IsOpen(const MTradeGroupOne& group, const Date& now);
bool IsOpen(const MTradeGoodsOne& goods, const MTradeGroupOne& group, const Date& now);
std::vector<Row<MTradeGroupOne>> OpenGroups(const MTradeGroup& groups, const Date& now);

// The earlier end of goods and group; without either, the last second before the counts begin anew.
std::optional<Date> ShownEnd(const MTradeGoodsOne& goods, const MTradeGroupOne& group, const Date& now);

using Traded = std::function<int(int goods_id)>;  // how often, in the period that the group counts
bool IsUnlocked(const MTradeGoodsOne& goods, const Traded& traded);
bool IsSoldOut(const MTradeGoodsOne& goods, const Traded& traded);
// What is sold out, and cards of which the player can take no more, come last.
std::vector<Row<MTradeGoodsOne>> ListedGoods(const MTradeGoods& goods, const MTradeGroupOne& group,
                                             const Date& now, const Traded& traded,
                                             const std::function<bool(int card_id)>& isCardFull);

// How many pieces one trade can be of. Free goods have 0, and go one by one.
int Most(const MTradeGoodsOne& goods, int held, int traded);

}  // namespace game::trade
