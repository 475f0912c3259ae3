#pragma once

#include "sample/server/Json.h"
#include "sample/server/Turn.h"

namespace sample {

Json ProgressOf(const Tables& tables, const Player& me);  // "nmlquclcnt", "hrdquclcnt", "charaStories"

}  // namespace sample
