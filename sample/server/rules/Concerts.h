#pragma once

#include "sample/server/Turn.h"

namespace game {
struct MMainQuestAreaOne;
}

namespace sample {

class Gains;

// What the client says of a concert.
struct ConcertOutcome {
  bool is_cleared = false;
  int rank = 0, stars = 0;  // the stars as bits
};

// What only the end of a concert asks: its rank alone decides it, its stars are earned by what the server
// knows too, and in an event it takes its tickets now, won or not. Other nodes pass.
void SettleConcert(const Turn& turn, Gains& gains, const game::MMainQuestAreaOne& quest,
                   const ConcertOutcome& outcome);

// Whether so many per cent of a stage's listeners are won over.
bool HasListeners(const Turn& turn, int stage_id, int percent);

}  // namespace sample
