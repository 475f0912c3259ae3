/*
 * Opens the missions from home and leaves their list on show to be measured.
 */
#include "bench/Visits.h"

namespace game {
namespace {

FRAME_COST(missions, GameVisit, "done") {
  GoHome(journey);
  bench::WayIn(journey);
  journey.Tap("btn_mission");
  journey.WaitForPart("MissionTop3/ScrollV/ScrollV/Scroll");
  journey.Wait(1);
}

}  // namespace
}  // namespace game
