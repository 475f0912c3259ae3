#pragma once

#include "sample/server/Json.h"
#include "sample/server/Player.h"

namespace sample {

Json WornTitles(const Player& me);  // "acvid", "acvid1" ...

// Such a thing, a game::ItemType, is no use twice. What waits in the present box is hers already.
bool HasForGood(const Player& me, int kind, int thing);

}  // namespace sample
