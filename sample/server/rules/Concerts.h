#pragma once

#include "sample/server/Turn.h"

namespace game {
struct MMainQuestAreaOne;
}

namespace sample {

class Gains;

// What only the end of a concert asks: its rank alone decides it, and in an event it takes its tickets now,
// won or not. Other nodes pass.
void SettleConcert(const Turn& turn, Gains& gains, const game::MMainQuestAreaOne& quest, bool is_cleared,
                   int rank);

}  // namespace sample
