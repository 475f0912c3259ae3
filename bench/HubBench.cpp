// The members' hub with its walking figures.
#include "bench/Visits.h"

namespace game {
namespace {

FRAME_COST(members_hub, GameVisit, "rich") {
  GoHome(journey);
  bench::WayIn(journey);
  journey.Tap("BottomMiddle/CardButton");
  journey.WaitForPart("CardDeckMenu");
  journey.Wait(6);  // until the first ones walk
}

}  // namespace
}  // namespace game
