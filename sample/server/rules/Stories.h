// Stories are known by one number: kind × 100,000,000 + id.
#pragma once

#include <cstdint>
#include <vector>

#include "sample/server/Json.h"
#include "sample/server/Turn.h"

namespace sample {

class Gains;

inline constexpr std::int64_t STORY_KIND = 100'000'000;

// Opens every story whose conditions are met now: a quest cleared, a story read, a card owned, trust reached.
std::vector<std::int64_t> OpenStories(const Turn& turn);

// Marks a story as read and pays its first reading.
void ReadOnce(const Turn& turn, Gains& gains, std::int64_t story);

}  // namespace sample
