#pragma once

#include <cstdint>
#include <map>

#include "sample/server/Days.h"

namespace sample {

class Gains;

// What still counts now of the times that something was taken.
Count Taken(const std::map<int, Count>& counts, int id, std::int64_t now);

// Gives so many times the amount; refused when any of it would be lost.
void GiveWhole(Gains& gains, int kind, int thing, int amount, int times);

}  // namespace sample
