/*
 * Reads dates from texts, prints them in several layouts, and works out weeks, periods and spans.
 * A text goes through Parse, which picks its fields by length and gives a DateTime; sums in whole
 * seconds divide its ticks by NANO_SEC. The printing methods read the fields as they stand and
 * convert no zone. DateSetter collects single fields and joins them at the end, while the
 * stopwatches count from Util::CurrentTimeMillis.
 */
#include "game/util/Date.h"

#include "game/util/Clocks.h"
#include "game/util/Util.h"

namespace game {
namespace {

// A field at a place of the text, counted from 0.
int FieldAt(std::string_view text, std::size_t place, std::size_t length) {
  return ReadInt(text.substr(place, length)).value_or(0);
}

std::int64_t TicksBetween(const Date& before, const Date& after) {
  return after.Tick() - before.Tick();
}

}  // namespace

DateTime Date::Parse(std::string_view text) {
  // Fields lie at fixed characters, also behind a separator like 年 that takes several bytes.
  const std::size_t length = UnitCount(text);
  // Declared outside the branch because `text` goes on viewing it. Each unit beyond ASCII becomes
  // one '?', so 年 takes one place instead of three bytes and the month still starts at 5.
  std::string narrow;
  if (length != text.size()) {
    for (const char16_t unit : ToUnits(text)) narrow += unit < 0x80 ? static_cast<char>(unit) : '?';
    text = narrow;
  }
  if (length == 4 || length == 5) {
    const DateTime today = DateTime::Now();
    // "7:08" gives 1, so the minute is read at 2; "17:08" gives 2 and 3.
    const std::size_t hour = length - 3;
    return {today.Year(), today.Month(), today.Day(), FieldAt(text, 0, hour), FieldAt(text, hour + 1, 2)};
  }
  DateTime date(2000, 1, 1);
  if (length >= 10) {
    const int year = FieldAt(text, 0, 4), month = FieldAt(text, 5, 2);
    int day = FieldAt(text, 8, 2);
    // Otherwise 2023/02/29 would count as impossible and end as 0001/01/01.
    if (month == 2 && day == 29 && !DateTime::IsLeapYear(year)) day = 28;
    date = length < 16 ? DateTime(year, month, day)
                       : DateTime(year, month, day, FieldAt(text, 11, 2), FieldAt(text, 14, 2),
                                  length < 19 ? 0 : FieldAt(text, 17, 2));
  }
  // An odd length or impossible fields only bring a warning; the date is returned all the same.
  // The empty text and texts of zeros stay quiet.
  const bool isWhole = length == 10 || length == 16 || length >= 19;
  const bool isNone = text.find_first_not_of("0/-: ") == std::string_view::npos;  // or zeros for none
  if (!isNone && (!isWhole || date.Ticks() == 0))
    Util::Warning(Format("{0} is no date such as 2024/05/10 05:00", text));
  return date;
}

std::optional<Date> Date::DateOrNull(std::string_view text) {
  if (text.empty() || text == "0") return std::nullopt;
  return Date(text);
}

Date& Date::EndDay() {
  // Dividing and multiplying by DAY cuts the seconds back to midnight.
  datetime = DateTime::FromTicks((TickSecond() / DAY * DAY + DAY - 1) * NANO_SEC);
  return *this;
}

int Date::SubSecond(const Date& other) const {
  return ClampToInt(TicksBetween(other, *this) / NANO_SEC);
}

std::string Date::ToFormattedString() const {
  return Format("{0:0000}/{1:00}/{2:00} {3:00}:{4:00}:{5:00}", Year(), Month(), Day(), Hour(), Minute(),
                Second());
}
std::string Date::ToString() const {
  return ToDayString() + " " + ToHourString();
}
std::string Date::ToFormattedDayString() const {
  return Format("{0:0000}/{1:00}/{2:00}", Year(), Month(), Day());
}
std::string Date::ToDayString() const {
  return Format("{0}/{1}/{2}", Year(), Month(), Day());
}
std::string Date::ToHourString() const {
  return Format("{0}:{1:00}:{2:00}", Hour(), Minute(), Second());
}
std::string Date::ToMDhmString() const {
  return Format("{0}/{1} {2}:{3:00}", Month(), Day(), Hour(), Minute());
}
std::string Date::ToYMDhmString() const {
  return Format("{0}/{1}", Year(), ToMDhmString());
}
std::string Date::ToFileTimeStamp() const {
  return Format("{0:0000}-{1:00}-{2:00} {3:00}-{4:00}-{5:00}", Year(), Month(), Day(), Hour(), Minute(),
                Second());
}
std::string Date::ToServerTimeStamp() const {
  return Format("{0:0000}-{1:00}-{2:00} {3:00}:{4:00}:{5:00}", Year(), Month(), Day(), Hour(), Minute(),
                Second());
}

int Date::WeekNo() const {
  // Sunday becomes 0. March 2024 begins on a Friday, so `first` is 5: the 2nd gives 6 / 7 + 1 = 1,
  // and Sunday the 3rd gives 7 / 7 + 1 = 2.
  const int first = DateTime(Year(), Month(), 1).Weekday() % 7;
  return (first + Day() - 1) / 7 + 1;
}

// The remainder of a negative number is negative, hence the added 7: from Friday to Monday, 1 - 5
// = -4 becomes 3 days. The same weekday gives 0 days, and the time of day is kept.
Date Date::EarliestDateOfDayOfWeek(int day_of_week) const {
  return *this + ((day_of_week - Week()) % 7 + 7) % 7 * DAY;
}

int Date::WeekNum(int year, int month, int day) {
  return ClampToInt((Date().TickSecond() - Date(DateTime(year, month, day)).TickSecond()) / WEEK);
}
// That day was a Sunday, so the number rises one second before each Monday begins.
int Date::WeekNum() {
  return ClampToInt((Date().TickSecond() - Date(DateTime(2000, 12, 31, 23, 59, 59)).TickSecond()) / WEEK);
}

int Date::NowMillSecond() {
  const DateTime now = DateTime::Now();
  return now.Hour() * 3600000 + now.Minute() * 60000 + now.Second() * 1000 + now.Millisecond();
}

void Date::DateToTime(int& day, int& time) {
  const Date now;
  day = now.ToDayInt();
  time = now.ToHourInt();
}

void Date::DateToTime(int& day, int& time, std::string_view text) {
  // Year, month, day, hour, minute and second in this order, however they are parted and however wide they
  // are.
  int fields[6] = {1, 1, 1, 0, 0, 0};
  for (int& field : fields) {
    while (!text.empty() && (text[0] < '0' || text[0] > '9')) text.remove_prefix(1);
    // Digits that reach the end of the text give npos, which is cut to the size. An end of 0 means
    // that no digits are left, and the remaining fields keep their defaults.
    const std::size_t end = std::min(text.find_first_not_of("0123456789"), text.size());
    if (end == 0) break;
    field = ReadInt(text.substr(0, end)).value_or(0);
    text.remove_prefix(end);
  }
  const Date date(DateTime(fields[0], fields[1], fields[2], fields[3], fields[4], fields[5]));
  day = date.ToDayInt();
  time = date.ToHourInt();
}

// Pairs compare by day first and by time only within the same day.
bool Date::BetweenDate(DayAndTime time, DayAndTime start, DayAndTime end) {
  return !(start.first > 0 && time < start) && !(end.first > 0 && time > end);
}

bool Date::BetweenDate(const std::optional<Date>& time, const std::optional<Date>& start,
                       const std::optional<Date>& end) {
  return time && !(start && *time < *start) && !(end && *end <= *time);
}

void Date::ConvertTimeLocal() {
  if (datetime.Kind() == DateKind::UNMARKED) datetime = datetime.FromZone(JAPANESE_TIMEZONE);
  datetime = datetime.ToLocal();
}

std::string Date::DifferenceTime(const Date& before, const Date& after) {
  int num = 0;
  std::string txt;
  DifferenceTime(before, after, num, txt);
  return Format("{0}{1}前", num, txt);
}

// Exactly 30 days give "30日", 31 give "30日以上". Anything under an hour gives at least 1 minute,
// even when `after` is the earlier one.
void Date::DifferenceTime(const Date& before, const Date& after, int& num, std::string& txt) {
  const std::int64_t seconds = TicksBetween(before, after) / NANO_SEC;
  const std::int64_t days = seconds / DAY;
  if (days >= 1) {
    num = days > 30 ? 30 : static_cast<int>(days);
    txt = days > 30 ? "日以上" : "日";
  } else if (seconds >= HOUR) {
    num = static_cast<int>(seconds / HOUR);
    txt = "小時";
  } else {
    num = static_cast<int>(std::max<std::int64_t>(seconds / MINUTE, 1));
    txt = "分";
  }
}

bool Date::CheckDifferenceTime(const Date& before, const Date& after) {
  // This is one millisecond, so an `after` that is later by less still passes.
  return TicksBetween(before, after) < NANO_SEC / 1000;
}

std::string Date::TimeSectoStr(int sec) {
  std::string text;
  if (sec >= HOUR) text += Format("{0}小時", sec / HOUR);
  if (sec / MINUTE % 60 > 0) text += Format("{0}分", sec / MINUTE % 60);
  if (sec % MINUTE >= 1) text += Format("{0}秒", sec % MINUTE);
  return text;
}

DateSetter::DateSetter() : DateSetter(Util::JapaneseDate()) {}
DateSetter::DateSetter(const game::Date& date)
    : m_Year(date.Year()),
      m_Month(date.Month()),
      m_Day(date.Day()),
      m_Hour(date.Hour()),
      m_Minute(date.Minute()),
      m_Second(date.Second()) {}
// Fields are joined only here, so setters may come in any order and pass through an impossible
// date on the way.
game::Date DateSetter::Date() const {
  return game::Date(DateTime(m_Year, m_Month, m_Day, m_Hour, m_Minute, m_Second));
}

void LocalLapsedTime::Start() {
  startTime = lastTime = Util::CurrentTimeMillis();
}
std::int64_t LocalLapsedTime::Lap() const {
  return Util::CurrentTimeMillis() - lastTime;
}
std::int64_t LocalLapsedTime::Lapse() {
  const std::int64_t lap = Lap();
  // Adding the lap instead of reading the clock again loses no time between two laps.
  lastTime += lap;
  return lap;
}
std::int64_t LocalLapsedTime::Past() const {
  return Util::CurrentTimeMillis() - startTime;
}

LocalLapsedTime& LapsedTime::Shared() {
  // Made at the first use, so without a Start the time counts from that first call.
  static LocalLapsedTime shared;
  return shared;
}

}  // namespace game
