// The dates of the game: periods of tables, times of the server, stamps of local files, and every date on
// screen.
//
// A Date prints and compares its wall-clock fields as they stand. The calendar rules read the calendar clock,
// whose fields are the time eight hours east of universal time (Clocks.h).
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "engine/base/Date.h"

namespace game {

class Date {
 public:
  static constexpr int MINUTE = 60, HOUR = 3600, DAY = 86400, WEEK = 604800;
  static constexpr int MONTH = 2592000, YEAR = 31536000;  // of 30 and of 365 days
  static constexpr int NANO_SEC = 10000000;               // ticks a second
  static constexpr int JAPANESE_TIMEZONE = 28800;         // the calendar clock's lead over the server clock
  static constexpr int PASS_TIMEZONE = -18000;            // the game's day begins at five

  // The length of a text decides its layout; the signs between the fields do not count:
  //   4 H?MM   5 HH?MM   10 yyyy?MM?dd   16 yyyy?MM?dd?HH?mm   19 yyyy?MM?dd?HH?mm?ss
  // Another length gives 2000/01/01, impossible fields 0001/01/01, 29 February of a common year the 28th.
  explicit Date(std::string_view text) : datetime(Parse(text)) {}
  Date() : datetime(engine::DateTime::Now()) {}
  explicit Date(std::int64_t unixSeconds) : datetime(engine::DateTime::FromUnix(unixSeconds)) {}
  explicit Date(engine::DateTime value) : datetime(value) {}
  static std::optional<Date> DateOrNull(std::string_view text);  // none for an empty text and for "0"

  engine::DateTime datetime;

  int Year() const { return datetime.Year(); }
  int Month() const { return datetime.Month(); }
  int Day() const { return datetime.Day(); }
  int Hour() const { return datetime.Hour(); }
  int Minute() const { return datetime.Minute(); }
  int Second() const { return datetime.Second(); }
  int Week() const { return datetime.Weekday(); }  // Monday 1 to Sunday 7
  std::int64_t Tick() const { return datetime.Ticks(); }
  std::int64_t TickSecond() const { return datetime.Ticks() / NANO_SEC; }
  std::int64_t GetUnixTime() const { return datetime.UnixSeconds(); }

  void AddSec(int seconds) { datetime = datetime.AddSeconds(seconds); }
  Date& EndDay();  // 23:59:59 of its day
  Date operator+(int seconds) const { return Date(datetime.AddSeconds(seconds)); }
  Date operator-(int seconds) const { return Date(datetime.AddSeconds(-std::int64_t{seconds})); }
  int SubSecond(const Date& other) const;  // whole seconds from the other one, cut toward zero
  bool operator==(const Date& other) const { return datetime == other.datetime; }
  auto operator<=>(const Date& other) const { return datetime <=> other.datetime; }
  static bool Equal(const std::optional<Date>& a, const std::optional<Date>& b) { return a == b; }

  std::string ToFormattedString() const;     // 2024/03/05 07:08:09
  std::string ToString() const;              // 2024/3/5 7:08:09
  std::string ToFormattedDayString() const;  // 2024/03/05
  std::string ToDayString() const;           // 2024/3/5
  std::string ToHourString() const;          // 7:08:09
  std::string ToMDhmString() const;          // 3/5 7:08
  std::string ToYMDhmString() const;         // 2024/3/5 7:08
  std::string ToFileTimeStamp() const;       // 2024-03-05 07-08-09
  std::string ToServerTimeStamp() const;     // 2024-03-05 07:08:09
  int ToDayInt() const { return Year() * 10000 + Month() * 100 + Day(); }
  int ToHourInt() const { return Hour() * 10000 + Minute() * 100 + Second(); }

  bool IsSameDay(const Date& other) const { return ToDayInt() == other.ToDayInt(); }
  static bool IsSameDay(const Date& a, const Date& b) { return a.IsSameDay(b); }
  int WeekNo() const;                                   // of the month, weeks begin on Sunday
  Date EarliestDateOfDayOfWeek(int day_of_week) const;  // on this day or after it
  static int WeekNum(int year, int month, int day);     // whole weeks since then, by the device's clock
  static int WeekNum();                                 // since the end of the year 2000
  static int NowMillSecond();                           // since midnight, by the device's clock
  static void DateToTime(int& day, int& time);          // ToDayInt and ToHourInt of the device's clock
  static void DateToTime(int& day, int& time, std::string_view text);

  // Both ends count. A bound whose day is 0 is open.
  using DayAndTime = std::pair<int, int>;
  static bool BetweenDate(DayAndTime time, DayAndTime start, DayAndTime end);
  // The end does not count. A missing bound is open; a missing date is never between.
  static bool BetweenDate(const std::optional<Date>& time, const std::optional<Date>& start,
                          const std::optional<Date>& end);

  // Takes unmarked fields for a wall clock eight hours east, and becomes that moment on the device's clock.
  void ConvertTimeLocal();

  static std::string DifferenceTime(const Date& before, const Date& after);  // "3小時前"
  static void DifferenceTime(const Date& before, const Date& after, int& num, std::string& txt);
  static bool CheckDifferenceTime(const Date& before, const Date& after);  // `after` is not later
  static std::string TimeSectoStr(int sec);                                // "1小時1分1秒"

 private:
  static engine::DateTime Parse(std::string_view text);
};

// Builds a date field by field: DateSetter(date).Day(1).Hour(5).Date().
class DateSetter {
 public:
  DateSetter();  // from the calendar clock
  explicit DateSetter(const game::Date& date);

  int m_Year, m_Month, m_Day, m_Hour, m_Minute, m_Second;

  DateSetter& Year(int value) { return Set(m_Year, value); }
  DateSetter& Month(int value) { return Set(m_Month, value); }
  DateSetter& Day(int value) { return Set(m_Day, value); }
  DateSetter& Hour(int value) { return Set(m_Hour, value); }
  DateSetter& Minute(int value) { return Set(m_Minute, value); }
  DateSetter& Second(int value) { return Set(m_Second, value); }
  game::Date Date() const;

 private:
  DateSetter& Set(int& field, int value) {
    field = value;
    return *this;
  }
};

// A stopwatch in milliseconds.
class LocalLapsedTime {
 public:
  LocalLapsedTime() { Start(); }
  void Start();
  std::int64_t Lap() const;  // since the last Lapse
  std::int64_t Lapse();
  std::int64_t Past() const;  // since the start

  std::int64_t startTime = 0, lastTime = 0;
};

// The one that all share.
struct LapsedTime {
  static void Start() { Shared().Start(); }
  static std::int64_t Lap() { return Shared().Lap(); }
  static std::int64_t Lapse() { return Shared().Lapse(); }
  static std::int64_t Past() { return Shared().Past(); }

 private:
  static LocalLapsedTime& Shared();
};

}  // namespace game
