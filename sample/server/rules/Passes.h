#pragma once

#include "sample/server/Json.h"
#include "sample/server/Turn.h"

namespace sample {

Json PassList(const Turn& turn);  // "subscriptionList"

// Takes one of today's recoveries of LP that a pass pays for. Refused when there is none.
void UseLpBenefit(const Turn& turn, int goods_id, int benefit_id);
void UseDrawBenefit(const Turn& turn, int goods_id, int benefit_id);  // likewise, a draw

}  // namespace sample
