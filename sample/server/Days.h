// The game's days begin at five in the morning on its calendar, which runs eight hours ahead of universal
// time, and its weeks on Monday. Its months begin at midnight, as the shops tell it.
#pragma once

#include <cstdint>

#include "game/util/Date.h"

namespace sample {

inline constexpr std::int64_t CALENDAR_SECONDS = 8 * 3600, DAY_BEGINS = 5 * 3600;

// When a date of a table comes, wherever the server stands.
inline std::int64_t UnixOf(const game::Date& date) {
  return date.datetime.FromZone(CALENDAR_SECONDS).UnixSeconds();
}

// Days since 1970.
constexpr std::int64_t GameDay(std::int64_t unix_seconds) {
  return (unix_seconds + CALENDAR_SECONDS - DAY_BEGINS) / engine::DateTime::DAY_SECONDS;
}
inline std::int64_t GameWeek(std::int64_t unix_seconds) {
  return (GameDay(unix_seconds) + 3) / 7;  // 1970 began on a Thursday
}
inline std::int64_t GameMonth(std::int64_t unix_seconds) {
  const auto date = engine::DateTime::FromUnix(unix_seconds + CALENDAR_SECONDS);
  return date.Year() * 12 + date.Month();
}

// How often something was done: ever, and in the month, week and day of the last time.
struct Count {
  int ever = 0, month = 0, week = 0, day = 0;
  std::int64_t last = 0;

  // What of it still counts at a later time.
  Count At(std::int64_t now) const {
    Count count = *this;
    if (GameMonth(now) != GameMonth(last)) count.month = 0;
    if (GameWeek(now) != GameWeek(last)) count.week = 0;
    if (GameDay(now) != GameDay(last)) count.day = 0;
    return count;
  }
  void Add(int times, std::int64_t now) {
    *this = At(now);
    ever += times;
    month += times;
    week += times;
    day += times;
    last = now;
  }

  void Fields(auto field) {
    field("ever", ever);
    field("month", month);
    field("week", week);
    field("day", day);
    field("last", last);
  }
};

}  // namespace sample
