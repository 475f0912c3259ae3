// The draw screen, and draw after draw on it.
#include "bench/Visits.h"
#include "tests/journeys/gacha/DrawVisit.h"

namespace game {

FRAME_COST(draw_screen, DrawVisit, "rich") {
  GoHome(journey);
  bench::WayIn(journey);
  OpenDraws(journey);
}

// Ten more tenfold draws. Pictures are taken on the way, so that the show's textures are really made.
VISIT_BENCH(draw_rounds_memory, "MB", 5, DrawVisit, "rich") {
  constexpr int WARMING_ROUNDS = 5, ROUNDS = 10;
  GoToDraws(journey);
  m_IsWatched = true;
  for (int round = 0; round < WARMING_ROUNDS; ++round) Draw(journey, TEN);
  double least = HUGE_VAL;  // a cache that grows once shows in one span, a leak in both
  for (int span = 0; span < 2; ++span) {
    const double before = bench::ResidentMegabytes();
    for (int round = 0; round < ROUNDS; ++round) Draw(journey, TEN);
    least = std::min(least, bench::ResidentMegabytes() - before);
  }
  return std::max(0.0, least);
}

}  // namespace game
