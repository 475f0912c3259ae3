/*
 * Measures the frames of the bingo wheel from its opening into a spin.
 */
#include "bench/Visits.h"
#include "tests/journeys/bingo/BingoVisit.h"

namespace game {
namespace {

FRAME_COST(bingo_wheel, BingoVisit, "rich") {
  GoToHub(journey);
  bench::WayIn(journey);
  OpenWheel(journey);
  journey.Tap(SPIN);
}

}  // namespace
}  // namespace game
