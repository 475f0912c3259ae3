#include "bench/Visits.h"
#include "game/assets/Sound.h"
#include "tests/journeys/concert/StageVisit.h"

using game::StageVisit;

// The whole cast plays in the maestro field, under the script's stage.
FRAME_COST(concert, StageVisit, "done") {
  GoHome(journey);
  bench::WayIn(journey);
  BeginConcert(journey, HALL);
  journey.WaitFor("the maestro field", [] { return game::Sound::Get()->GetPlayTimeBgm("CON001") > 29; }, 90);
}
