/*
 * Lists the keys of the passes on sale: the start counts as on sale, the end no longer does.
 */
#include "game/shop/data/MPaymentCard.h"

namespace game {

std::vector<int> MPaymentCard::Get() const {
  const Date now;
  return KeysWhere([&](const One& one) {
    // If either date is missing, the other is not looked at and the pass is listed.
    return !one.start_date || !one.end_date ||
           (now.SubSecond(*one.start_date) >= 0 && now.SubSecond(*one.end_date) < 0);
  });
}

}  // namespace game
