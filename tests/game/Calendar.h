// Sets the calendar clock, by which tables open and close.
#pragma once

#include "engine/base/Clock.h"
#include "game/util/Clocks.h"

namespace game {

// Unix seconds of a date on the calendar, in whatever zone the test runs.
inline std::int64_t CalendarTime(std::string_view date) {
  return Date(date).datetime.FromZone(Date::JAPANESE_TIMEZONE).UnixSeconds();
}
inline void SetCalendar(std::string_view date) {
  Util::UpdateSvrTime(CalendarTime(date), clock::RealSeconds());
}

}  // namespace game
