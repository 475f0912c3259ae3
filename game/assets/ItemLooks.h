// How rewards, gifts and drops of every kind (game/util/Kinds.h) are shown: an icon and a name. What has none
// gives an empty text.
#pragma once

#include <string>

#include "game/util/Kinds.h"

namespace game::ItemType {

std::string GetIconAddress(int kind, int id);
std::string GetItemName(int kind, int id);

}  // namespace game::ItemType
