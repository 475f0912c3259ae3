// Dates in the sample tables are written from the first day of a season, since each season brings the same
// again:
//
//   D-7 05:00        five o'clock, seven days before that day
//   D+30 04:59:59
//   D                its midnight
//
// Days are those of the game's calendar, eight hours ahead of universal time. A season counts them from 1970.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Date.h"
#include "engine/base/Format.h"
#include "engine/base/Number.h"

namespace sample {

// "2024/05/03 05:00:00" for a field that is a relative date, none for any other. `first_day` is the day D.
inline std::optional<std::string> RealDate(std::string_view field, std::int64_t first_day) {
  if (!field.starts_with('D')) return std::nullopt;
  const std::size_t blank = std::min(field.find(' '), field.size());
  const std::string_view days = field.substr(1, blank - 1);
  const std::string_view time = field.substr(blank);
  const bool isPlain = days.empty() && (time.empty() || time.size() > 1);
  const std::optional<int> distance = isPlain ? 0 : engine::ReadInt(days);
  if (!distance || (!days.empty() && days[0] != '+' && days[0] != '-')) return std::nullopt;
  int parts[3] = {};  // hour, minute, second
  if (!time.empty()) {
    if (time.size() != 6 && time.size() != 9) return std::nullopt;
    for (std::size_t place = 1; place < time.size(); place += 3) {
      const std::optional<int> part = engine::ReadInt(time.substr(place, 2));
      if (!part || *part < 0 || (place > 1 && time[place - 1] != ':')) return std::nullopt;
      parts[place / 3] = *part;
    }
  }
  const std::int64_t midnight = (first_day + *distance) * engine::DateTime::DAY_SECONDS;
  const engine::DateTime date =
      engine::DateTime::FromUnix(midnight + parts[0] * 3600 + parts[1] * 60 + parts[2]);
  return engine::Format("{0:0000}/{1:00}/{2:00} {3:00}:{4:00}:{5:00}", date.Year(), date.Month(), date.Day(),
                        date.Hour(), date.Minute(), date.Second());
}

inline std::string WithRealDates(std::string_view table, std::int64_t first_day) {
  std::string result;
  result.reserve(table.size() + table.size() / 8);
  for (std::size_t place = 0; place <= table.size();) {
    const std::size_t end = std::min(table.find_first_of(",\r\n", place), table.size());
    const std::string_view field = table.substr(place, end - place);
    const std::optional<std::string> date = RealDate(field, first_day);
    result += date ? *date : field;
    if (end < table.size()) result += table[end];
    place = end + 1;
  }
  return result;
}

}  // namespace sample
