// How strong the card is that another player lends, as lists of players show it.
#pragma once

#include "game/util/JSON2.h"

namespace game {

int SupporterStrength(const JSON2Object& player);  // 0 for a card that the tables do not know

}  // namespace game
