#pragma once

#include "sample/server/Json.h"
#include "sample/server/Player.h"

namespace sample {

Json WornTitles(const Player& me);  // "acvid", "acvid1" ...

}  // namespace sample
