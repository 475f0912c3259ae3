/*
 * Ends a version only once the Japanese time is past its end date; without a date it never ends.
 */
#include "game/shop/data/MPaymentSubscriptionVersion.h"

#include "game/util/Clocks.h"

namespace game {

bool MPaymentSubscriptionVersionOne::IsEnd() const {
  return end_date && *end_date < Util::JapaneseDate();
}

}  // namespace game
