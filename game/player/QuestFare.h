// What a node costs: the one rule for every label, for the ticket and for what a start takes.
#pragma once

#include <cstdint>

namespace game {

struct MMainQuestAreaOne;

struct QuestFare {
  enum class Offer { NONE, FIRST_CLEAR, SOME_RUNS, ALL_RUNS };

  explicit QuestFare(const MMainQuestAreaOne& node);

  int Of(int runs) const;  // LP

  int full = 0;
  int reduced = 0;  // by a campaign, for as many runs as the offer has left
  Offer offer = Offer::NONE;
  int reducedRuns = 0;
  int freeRuns = 0;  // 1 before the first run of the day at a stop that is picked today
};

}  // namespace game
