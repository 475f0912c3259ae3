/*
 * Measures a walk, reached by a step to the right, and free practice of scales.
 */
#include "bench/Visits.h"
#include "tests/journeys/pastimes/PracticeVisit.h"
#include "tests/journeys/pastimes/WalkVisit.h"

FRAME_COST(walk, game::WalkVisit, "rich") {
  GoHome(journey);
  GoToWalk(journey, 2);
  // Getting to the walk stays untimed; the step counts.
  bench::WayIn(journey);
  journey.Tap(TO_RIGHT);
  journey.WaitForPart(TO_LEFT);
  journey.WaitFor("somebody who plays", [] { return Walk().HMSCheck(); }, 600);
}

FRAME_COST(free_practice, game::PracticeVisit, "rich") {
  GoToPractice(journey);
  bench::WayIn(journey);
  StartPractice(journey, SCALES);
}
