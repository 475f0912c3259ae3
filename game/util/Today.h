// Whether what a server counts by the day still holds.
#pragma once

#include "game/util/Clocks.h"

namespace game::Util {

// Neither midnight nor five o'clock has passed since: some counts go by the date, some by the game's day.
inline bool IsOfToday(const Date& calendarTime) {
  const auto isSameDay = [&](int shift) { return (calendarTime + shift).IsSameDay(JapaneseDate() + shift); };
  return isSameDay(0) && isSameDay(Date::PASS_TIMEZONE);
}

}  // namespace game::Util
