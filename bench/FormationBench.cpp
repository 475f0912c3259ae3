// The formation editor: what its frames cost, and how long the automatic deck takes.
#include "bench/Visits.h"
#include "game/card/data/MCard.h"
#include "game/player/HaveCard.h"
#include "tests/journeys/quest/DetailVisit.h"

namespace game {

FRAME_COST(formation, DetailVisit, "rich") {
  GoHome(journey);
  OpenDetail(journey, 8);
  // The way to the quest's detail stays undrawn; the change to the editor is part of the longest
  // frame.
  bench::WayIn(journey);
  DetailRoad::GoToEditor(journey);
  journey.Wait(1);
}

VISIT_BENCH(auto_formation, "ms", 20, GameVisit, "rich") {
  // Thirty runs instead of the usual 300, which at the goal of 20 ms would take six seconds.
  constexpr int CARDS = 1000, EVENT = 1, CAMPAIGN = 2, RUNS = 30;
  GoHome(journey);
  UserData& user = *UserData::Get();
  const auto kinds = MasterData::Get()->mCard->Rows();
  // The remainder starts the kinds over when there are fewer than slots.
  for (int slot = 1; slot <= CARDS; ++slot)
    user.haveCard.Set(
        slot, std::make_shared<HaveCard>(kinds[slot % kinds.size()]->card_id, slot, 1 + slot % 30, 0));
  return bench::Milliseconds(
      [&] { user.SetRecommendBattleDeckAttrBuff(UserData::RecommendType::All, 1, 20, EVENT, CAMPAIGN); },
      RUNS);
}

}  // namespace game
