// What the panels of the sort windows offer.
#pragma once

#include "game/card/sort/FilterChoice.h"
#include "game/player/AssistCardSortFilter.h"
#include "game/player/CardSortFilter.h"

namespace game {

FilterCategory CategoryOf(CardFilterType type);
FilterCategory CategoryOf(AssistCardFilterType type);

// The released characters in their order, and one value for all who count as "other".
std::vector<FilterValue> CharacterValues(const std::string& othersText);

}  // namespace game
