// A box that nobody has emptied for years.
#include "bench/Scrolling.h"
#include "bench/Visits.h"
#include "tests/journeys/present/GiftVisit.h"

namespace game {

FRAME_COST(present_box_scrolling, GiftVisit, "done") {
  constexpr int PRESENTS = 1000;
  const std::pair<int, int> things[] = {{ItemType::MONEY, 0},    {ItemType::ITEM, 1001},
                                        {ItemType::CARD, 22000}, {ItemType::ITEM, 2003},
                                        {ItemType::DIA, 0},      {ItemType::ITEM, 9000}};
  GoHome(journey);
  EmptyBox();
  for (int i = 0; i < PRESENTS; ++i) {
    // The six things take turns: present 6 is money again, as 6 % 6 is 0.
    const auto& [kind, thing] = things[i % std::size(things)];
    // The last two arguments grow with i, up to 1000 and 1000 hours after START, so no two
    // presents are alike.
    Send(kind, thing, i + 1, pilot::Journey::START + (i + 1) * Date::HOUR);
  }
  bench::WayIn(journey);
  OpenBox(journey);
  const Ref<ScrollArea> list = journey.WaitForPart(LIST)->Get<ScrollArea>();
  // The speed is set anew in every frame, so that the list does not slow down.
  list->StartRoutine(bench::KeepScrolling(list));
  journey.Wait(1);
}

}  // namespace game
