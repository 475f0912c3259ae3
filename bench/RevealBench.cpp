#include "bench/Visits.h"
#include "tests/journeys/reveal/ShowVisit.h"

namespace game {

// The last of thirty passengers land, and all stand for a moment.
FRAME_COST(bus, ShowVisit, "rich") {
  GoHome(journey);
  bench::WayIn(journey);
  const Ref<DrawGachaEffect> bus = CallBus(journey, Crowd(DrawGachaEffect::MINICHARA_MAX));
  journey.Drag(BUS, {400, 0});
  journey.WaitFor("the door", [&] { return bus->Mode() == DrawGachaEffect::EBusMode::GetOff; });
  journey.Wait(1.8);
  scenes::FindAnywhere("Silhouette30")->Get<SkeletonFigure>()->SetTimeScale(0);  // or the wipe would come
}

FRAME_COST(reveal_r, ShowVisit, "rich") {
  GoHome(journey);
  bench::WayIn(journey);
  Reveal({{R_CARD, false, true, 0, 0}});
  journey.WaitForPart(CARD_NAME);
  journey.Wait(3);
}

FRAME_COST(reveal, ShowVisit, "rich") {
  GoHome(journey);
  bench::WayIn(journey);
  Reveal({{LAYERED_CARD, false, true, 0, 0}});
  journey.WaitForPart(CARD_NAME);
  journey.Wait(3);
}

}  // namespace game
