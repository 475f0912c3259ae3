#pragma once

#include <cstdint>

#include "sample/server/Json.h"
#include "sample/server/Turn.h"

namespace sample {

// The end of what never ends: 2038/01/01 05:00 on the game's calendar.
inline constexpr std::int64_t FOR_GOOD = 2'145'906'000;

int HeldItems(const Turn& turn, int item_id);  // those whose time is over do not count

Json ItemList(const Turn& turn);    // "itemList"
Json ItemTotals(const Player& me);  // "itemaddups"
// Puts how many the player holds into a reply that has no "items" yet.
void TellItem(Json& reply, const Turn& turn, int item_id);

}  // namespace sample
