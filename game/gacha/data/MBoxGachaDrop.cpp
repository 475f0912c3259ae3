/*
 * Finds the prizes of one box of an event, those with the highest required_items_flag first.
 */
#include "game/gacha/data/MBoxGachaDrop.h"

namespace game {

std::vector<Row<MBoxGachaDropOne>> MBoxGachaDrop::GetList(int event_id, int box) const {
  // Sorting by prize_id first orders equal flags, provided that SortedBy keeps ties in place.
  return SortedBy(
      SortedBy(Where([=](const One& one) { return one.event_id == event_id && one.box_order == box; }),
               &One::prize_id),
      &One::required_items_flag, std::greater<>());
}

int MBoxGachaDrop::GetRequiredItem(int event_id, int box,
                                   const Callable<int(int prize_id)>& RemainCount) const {
  const std::vector<Row<One>> keys =
      SortedBy(Where([=](const One& one) {
                 return one.event_id == event_id && one.box_order == box && one.required_items_flag > 0;
               }),
               &One::required_items_flag, std::greater<>());
  // With flags 3 and 1 and none left of the first, the second is returned.
  for (const Row<One>& key : keys) {
    if (RemainCount(key->prize_id) > 0) return key->prize_id;
  }
  return keys.empty() ? 0 : keys.front()->prize_id;
}

}  // namespace game
