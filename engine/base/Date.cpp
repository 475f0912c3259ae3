/*
 * Turns calendar fields, unix seconds and clock readings into one count of ticks since 0001/01/01,
 * and back. The fields are worked out from that count when asked for. Additions of seconds run
 * through AddTicks, which holds the result inside the range, and changes of zone are such
 * additions followed by a new mark. The distance to the device's zone comes from ZoneAt, which
 * prefers the fixed zone if one is set.
 */
#include "engine/base/Date.h"

#include <time.h>

#include <algorithm>
#include <chrono>

#include "engine/base/Clock.h"

namespace engine {
namespace {

using std::chrono::days;
using std::chrono::sys_days;
using std::chrono::year_month_day;

constexpr std::int64_t TICKS_PER_DAY = DateTime::TICKS_PER_SECOND * DateTime::DAY_SECONDS;
constexpr std::int64_t DAYS_TO_1970 = 719'162;
constexpr std::int64_t UNIX_START = DAYS_TO_1970 * TICKS_PER_DAY;
// The years 1 to 9999 have 3'652'059 days; the last tick is one before the day that would follow.
constexpr std::int64_t LAST_TICK = 3'652'059 * TICKS_PER_DAY - 1;

std::optional<int> deviceZone;

// How far the device's wall clock is ahead at a moment.
std::int64_t ZoneAt(std::int64_t unixSeconds) {
  if (deviceZone) return *deviceZone;
  const time_t moment = unixSeconds;
  tm fields{};
  // When the system cannot express the moment as a calendar date, it counts as universal time.
  return localtime_r(&moment, &fields) ? fields.tm_gmtoff : 0;
}

}  // namespace

void SetDeviceZone(std::optional<int> seconds_east) {
  deviceZone = seconds_east;
}

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, DateKind kind)
    : m_Kind(kind) {
  const year_month_day date{std::chrono::year(year), std::chrono::month(static_cast<unsigned>(month)),
                            std::chrono::day(static_cast<unsigned>(day))};
  // The plain numbers are tested besides date.ok(), since the chrono types keep month and day in a
  // byte and 257 could pass for 1. date.ok() catches days that the month lacks, such as February
  // 30.
  const bool sound = year >= 1 && year <= 9999 && month >= 1 && month <= 12 && day >= 1 && day <= 31 &&
                     date.ok() && hour >= 0 && hour < 24 && minute >= 0 && minute < 60 && second >= 0 &&
                     second < 60;
  if (!sound) return;
  const std::int64_t number = sys_days(date).time_since_epoch().count() + DAYS_TO_1970;
  m_Ticks = number * TICKS_PER_DAY + (hour * 3600 + minute * 60 + second) * TICKS_PER_SECOND;
}

DateTime DateTime::FromTicks(std::int64_t ticks, DateKind kind) {
  return {ticks < 0 || ticks > LAST_TICK ? 0 : ticks, kind};
}

DateTime DateTime::FromUnix(std::int64_t seconds) {
  constexpr std::int64_t LOWEST = -UNIX_START / TICKS_PER_SECOND,
                         HIGHEST = (LAST_TICK - UNIX_START) / TICKS_PER_SECOND;
  if (seconds < LOWEST || seconds > HIGHEST) return {0, DateKind::UNIVERSAL};
  return {UNIX_START + seconds * TICKS_PER_SECOND, DateKind::UNIVERSAL};
}

DateTime DateTime::UniversalNow() {
  return {UNIX_START + clock::UnixMilliseconds() * (TICKS_PER_SECOND / 1000), DateKind::UNIVERSAL};
}

DateTime DateTime::Now() {
  return UniversalNow().ToLocal();
}

DateTime::Fields DateTime::Split() const {
  const year_month_day date(sys_days(days(m_Ticks / TICKS_PER_DAY - DAYS_TO_1970)));
  return {static_cast<int>(date.year()), static_cast<int>(static_cast<unsigned>(date.month())),
          static_cast<int>(static_cast<unsigned>(date.day()))};
}

int DateTime::Hour() const {
  return static_cast<int>(m_Ticks % TICKS_PER_DAY / (TICKS_PER_SECOND * 3600));
}
int DateTime::Minute() const {
  return static_cast<int>(m_Ticks / (TICKS_PER_SECOND * 60) % 60);
}
int DateTime::Second() const {
  return static_cast<int>(m_Ticks / TICKS_PER_SECOND % 60);
}
int DateTime::Millisecond() const {
  return static_cast<int>(m_Ticks / (TICKS_PER_SECOND / 1000) % 1000);
}
int DateTime::Weekday() const {
  // For 1970/01/01, 719'162 % 7 is 3, which gives 4, a Thursday.
  return static_cast<int>(m_Ticks / TICKS_PER_DAY % 7) + 1;  // day 0 was a Monday
}

DateTime DateTime::AddTicks(std::int64_t ticks) const {
  std::int64_t sum = 0;
  // A sum too large for 64 bits has no usable value, so the sign of the summand picks the end of
  // the range.
  if (__builtin_add_overflow(m_Ticks, ticks, &sum)) sum = ticks < 0 ? 0 : LAST_TICK;
  return {std::clamp<std::int64_t>(sum, 0, LAST_TICK), m_Kind};
}

DateTime DateTime::AddSeconds(std::int64_t seconds) const {
  // As many seconds as the whole range holds. Clamping to it changes no result, as a larger step
  // ends at the same limit, but it keeps the product below within 64 bits.
  constexpr std::int64_t ALL = LAST_TICK / TICKS_PER_SECOND + 1;
  return AddTicks(std::clamp(seconds, -ALL, ALL) * TICKS_PER_SECOND);
}

DateTime DateTime::FromZone(int seconds_east) const {
  return AddSeconds(-std::int64_t{seconds_east}).As(DateKind::UNIVERSAL);
}

DateTime DateTime::ToUniversal() const {
  if (m_Kind == DateKind::UNIVERSAL) return *this;
  // Marked universal, the value passes straight through ToUniversal inside UnixSeconds, so the two
  // do not call each other forever.
  const std::int64_t wall = As(DateKind::UNIVERSAL).UnixSeconds();
  // The distance at the wall time read as universal leads to a moment near the true one, whose distance
  // holds.
  const std::int64_t near = wall - ZoneAt(wall);
  // Take a zone that goes from one hour east to two at 01:00 universal time. Wall time 01:30 read
  // as universal gives two hours, so `near` is 23:30 the day before; there the distance is one
  // hour, and the result is 00:30.
  return AddSeconds(-ZoneAt(near)).As(DateKind::UNIVERSAL);
}

DateTime DateTime::ToLocal() const {
  // Unmarked fields are already those of the device's zone, so only the mark changes.
  if (m_Kind != DateKind::UNIVERSAL) return As(DateKind::LOCAL);
  return AddSeconds(ZoneAt(UnixSeconds())).As(DateKind::LOCAL);
}

std::int64_t DateTime::UnixSeconds() const {
  return (ToUniversal().m_Ticks - UNIX_START) / TICKS_PER_SECOND;
}

}  // namespace engine
