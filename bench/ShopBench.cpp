// The kiosk with its clerk and two full shelves.
#include "bench/Visits.h"
#include "tests/journeys/shop/KioskVisit.h"

namespace game {
namespace {

FRAME_COST(shop, KioskVisit, "rich") {
  GoHome(journey);
  bench::WayIn(journey);
  OpenShop(journey);
  ChooseTab(journey, "Jewel");
}

}  // namespace
}  // namespace game
