// What an hour of play leaves in memory.
#include "bench/Visits.h"
#include "engine/host/LargeBlocks.h"
#include "tests/journeys/Newcomer.h"

namespace game {

// Allocated memory at the end of the first run, as a multiple of that after its first battle. What grows are
// the pictures of fuller screens; the heap without them gains a twentieth.
VISIT_BENCH(hour_memory, "x", 1.7, Newcomer, "") {
  constexpr int ACTS_A_PICTURE = 4;  // what is never drawn takes no room as a texture
  int acts = 0;
  const auto allocatedAt = [&](int step) {
    PlayUntil(journey, [&] {
      if (++acts % ACTS_A_PICTURE == 0) journey.Picture();
      return GuideStep() >= step;
    });
    journey.Wait(3);
    for (int i = 0; i < 2; ++i) journey.Picture();  // the driver lets dropped textures go when it draws again
    return static_cast<double>(engine::AllocatedBytes());
  };
  const double first = allocatedAt(Tutorial::Step::MAP_2_TOP);
  return allocatedAt(Tutorial::Step::END) / first;
}

}  // namespace game
