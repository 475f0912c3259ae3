// The hub of a ranking event.
#include "bench/Visits.h"
#include "tests/journeys/event/EventVisit.h"

namespace game {
namespace {

FRAME_COST(event_hub, EventVisit, "rich") {
  WithPlayer([](sample::Player& me) { me.event_stories.insert(100'000'101); });
  GoHome(journey);
  bench::WayIn(journey);
  OpenHub(journey, FESTIVAL);
}

}  // namespace
}  // namespace game
