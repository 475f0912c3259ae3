#include "bench/Visits.h"
#include "tests/journeys/growth/GrowthVisit.h"

namespace game {
namespace {

// The longest road, on its way from one end to the other.
FRAME_COST(skill_road, GrowthVisit, "rich") {
  GoToCard(journey, SKILL_ROAD);
  bench::WayIn(journey);
  journey.Tap("SkillRoad/btn_SendRight");
}

}  // namespace
}  // namespace game
