// The stage map, while its belt of sixteen nodes goes to and fro.
#include "bench/Visits.h"
#include "tests/journeys/quest/QuestRoad.h"

namespace game {
namespace {

// A finger that never lifts.
Step DragToAndFro(Ref<ScrollArea> belt) {
  constexpr float PACE = 0.05f;
  for (float turn = 0; belt; turn += PACE) {
    belt->SetHorizontalPosition((1 + std::cos(turn)) / 2);
    co_await NextFrame();
  }
}

// The whole belt moves, with all its stops, before layers of scenery.
FRAME_COST(stage_map, QuestRoad, "rich", .cpu = 2.4) {
  GoHome(journey);
  OpenTab(journey);
  bench::WayIn(journey);
  OpenMap(journey, 1);
  const Ref<ScrollArea> belt = journey.WaitForPart(BELT)->Get<ScrollArea>();
  belt->StartRoutine(DragToAndFro(belt));
}

}  // namespace
}  // namespace game
