// Titles that the player earns by getting somewhere. Others are the rewards of missions and events.
#pragma once

#include "sample/server/Json.h"
#include "sample/server/Turn.h"

namespace sample {

// After every call: adds those that are reached now to "achievementIDs".
void AwardTitles(const Turn& turn, Json& reply);

}  // namespace sample
