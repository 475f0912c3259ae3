// Points in time as the calendar shows them, in steps of 100 nanoseconds from 0001/01/01 to the end of 9999.
//
// A value carries its wall-clock fields and a mark that says whose wall clock they are. Comparing, adding and
// printing use the fields as they stand; the mark matters only on the way to unix seconds and to another
// zone:
//
//   UNIVERSAL   universal time
//   LOCAL       the device's zone
//   UNMARKED    nobody said; read as the device's zone
//
// Making a date never fails: impossible fields give 0001/01/01 00:00:00, and sums stop at the ends of the
// range.
#pragma once

#include <compare>
#include <cstdint>
#include <optional>

namespace engine {

enum class DateKind { UNMARKED, UNIVERSAL, LOCAL };

class DateTime {
 public:
  static constexpr std::int64_t TICKS_PER_SECOND = 10'000'000;
  static constexpr int DAY_SECONDS = 86'400;

  DateTime() = default;  // 0001/01/01 00:00:00, unmarked
  DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0,
           DateKind kind = DateKind::UNMARKED);
  static DateTime FromTicks(std::int64_t ticks, DateKind kind = DateKind::UNMARKED);
  static DateTime FromUnix(std::int64_t seconds);  // universal
  static DateTime Now();                           // of the device, in its zone
  static DateTime UniversalNow();

  std::int64_t Ticks() const { return m_Ticks; }
  DateKind Kind() const { return m_Kind; }
  int Year() const { return Split().year; }
  int Month() const { return Split().month; }
  int Day() const { return Split().day; }
  int Hour() const;
  int Minute() const;
  int Second() const;
  int Millisecond() const;
  int Weekday() const;  // Monday 1 to Sunday 7

  DateTime AddSeconds(std::int64_t seconds) const;
  DateTime AddTicks(std::int64_t ticks) const;
  DateTime As(DateKind kind) const { return DateTime(m_Ticks, kind); }  // the same fields, marked anew

  // The same moment in another zone.
  DateTime ToUniversal() const;
  DateTime ToLocal() const;
  // Reads the fields as the wall clock of a fixed zone so many seconds east of universal time.
  DateTime FromZone(int seconds_east) const;

  std::int64_t UnixSeconds() const;  // cut toward zero

  static bool IsLeapYear(int year) { return year % 4 == 0 && (year % 100 != 0 || year % 400 == 0); }

  // By fields alone.
  friend bool operator==(const DateTime& a, const DateTime& b) { return a.m_Ticks == b.m_Ticks; }
  friend auto operator<=>(const DateTime& a, const DateTime& b) { return a.m_Ticks <=> b.m_Ticks; }

 private:
  struct Fields {
    int year, month, day;
  };
  DateTime(std::int64_t ticks, DateKind kind) : m_Ticks(ticks), m_Kind(kind) {}
  Fields Split() const;

  std::int64_t m_Ticks = 0;
  DateKind m_Kind = DateKind::UNMARKED;
};

// For tests: the device's zone as a fixed distance east of universal time. None gives the system's zone back.
void SetDeviceZone(std::optional<int> seconds_east);

}  // namespace engine
