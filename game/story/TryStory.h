// For stories that open by themselves. One that cannot be fetched ends in the title: with ever more tries the
// player would never get past it, with a single one a moment without connection would cost it.
#pragma once

#include <cstdint>

#include "engine/base/Step.h"

namespace game {

// Runs `reading`, unless it has failed twice since the start: then the story is left out, and this is false.
engine::StepOf<bool> TryStory(std::int64_t typeAndStoryID, engine::Step reading);

}  // namespace game
