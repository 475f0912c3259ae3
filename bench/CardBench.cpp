// A collection of a thousand cards.
#include "bench/Scrolling.h"
#include "bench/Visits.h"
#include "game/card/list/CardList.h"
#include "tests/journeys/card/CardVisit.h"

namespace game {

// Nothing of it stands where it stood a frame ago.
FRAME_COST(card_list_scrolling, CardVisit, "rich", .cpu = 2.3) {
  GoToMenu(journey);
  OwnThousandCards();
  bench::WayIn(journey);
  const Ref<CardList> list = Open<CardList>(journey, [](CardList&) {});
  list->StartRoutine(bench::KeepScrolling(list->GetNode()->GetAllBelow<ScrollArea>().front()));
  journey.Wait(1);
}

// The dearest sort, after a filter that lets most cards through.
VISIT_BENCH(card_sort, "ms", 2, CardVisit, "rich") {
  GoToMenu(journey);
  OwnThousandCards();
  CardSortFilter filter;
  filter.SetSortType(CardSortType::PERFORMANCE);
  filter.SetFlag(CardFilterType::RARITY, {2, 3, 4});
  filter.SetFlag(CardFilterType::CONCERT_SKILL, {1, 2, 3});
  return bench::Milliseconds([&] { HaveCard::GetSortHaveCard(filter, UserData::Get()->haveCard, {}); });
}

}  // namespace game
