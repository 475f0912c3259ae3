#include "tests/journeys/battle/BattleVisit.h"

namespace game {
namespace {

using BattleJourney = BattleVisit;

TEST_F(BattleJourney, Look) {
  pilot::Journey journey("battle-look", Start("rich"));
  GoHome(journey);
  Open(journey, {.quest = 4, .cards = {13000, 41000, 33000, 62000, 22000}, .critic = true});
  for (int i = 0; i < 8; ++i) {
    journey.Wait(1.7);
    journey.Shot("a");
  }
  WaitForHand(journey);
  journey.Shot("hand");
  journey.Tap(RECOMMEND);
  journey.Wait(2.2);
  journey.Shot("order");
  journey.Tap(AUTO);
  for (int i = 0; i < 70 && !IsShown("BattleResult"); ++i) {
    journey.Wait(1.3);
    journey.Shot("b");
  }
  journey.Wait(1.3);
  journey.Shot("c");
  Finish(journey);
}

}  // namespace
}  // namespace game
