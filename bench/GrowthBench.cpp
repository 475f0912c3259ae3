#include "bench/Visits.h"
#include "tests/journeys/growth/GrowthVisit.h"

namespace game {
namespace {

// The longest road, on its way from one end to the other.
FRAME_COST(skill_road, GrowthVisit, "rich") {
  GoToHub(journey);
  Tap(journey, SKILL_ROAD, 2.5);
  m_Slot = UserData::Get()->GetHaveSlotId(53000);
  PickCard(journey);
  bench::WayIn(journey);
  journey.Tap("SkillRoad/btn_SendRight");
}

}  // namespace
}  // namespace game
