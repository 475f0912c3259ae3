/*
 * Keeps the game's time by adding the real seconds since the last server reply to a stored base
 * date, and turns lengths of time into text. UpdateSvrTime sets the base and the moment it was
 * received; a test day, while set, takes the place of that base. Until either is set, the device's
 * clock serves.
 */
#include "game/util/Clocks.h"

#include "engine/base/Clock.h"

namespace game::Util {
namespace {

std::optional<Date> lastSvrDate;
std::optional<Date> lastLocalDate;  // the test day
double lastConnectTime = 0;

int frameCount = 0;
double nextTime = 1;

// A clock so many seconds ahead of the server's.
Date Clock(const std::optional<Date>& base, int ahead) {
  if (!base) return Date() + ahead;
  // Both bases count from lastConnectTime, which UpdateSvrTime alone sets. A reply received at
  // real second 100 and read at 130 gives its base plus 30, plus the seconds ahead.
  return *base + ToInt(clock::RealSeconds() - lastConnectTime + ahead);
}

const std::optional<Date>& Base() {
  return lastLocalDate ? lastLocalDate : lastSvrDate;
}

}  // namespace

const Date PERMANENT_MEAN_TIME(DateTime(2038, 1, 1, 5));
const Date INVALID_MEAN_TIME(DateTime(2000, 1, 1));

void UpdateSvrTime(std::int64_t svrtm, double time) {
  lastSvrDate = Date(svrtm);
  lastConnectTime = time;
}
void UpdateLocalTime(std::int64_t lctm) {
  lastLocalDate = Date(lctm);
}
void ResetLocalTime() {
  lastLocalDate.reset();
}
bool IsLocalTime() {
  return lastLocalDate.has_value();
}

Date SvrDate() {
  return Clock(Base(), 0);
}
Date JapaneseDate() {
  return Clock(Base(), Date::JAPANESE_TIMEZONE);
}
Date SvrJapaneseDate() {
  return Clock(lastSvrDate, Date::JAPANESE_TIMEZONE);
}
bool PassDateCheck() {
  // The two clocks differ by PASS_TIMEZONE alone, so their days differ just while that shift
  // crosses midnight.
  return Clock(Base(), Date::JAPANESE_TIMEZONE + Date::PASS_TIMEZONE).Day() != JapaneseDate().Day();
}

bool IsPermanentMeanDate(const std::optional<Date>& date) {
  // An empty optional equals no date, so it counts as neither permanent nor invalid.
  return date == PERMANENT_MEAN_TIME;
}
bool IsInvalidMeanDate(const std::optional<Date>& date) {
  return date == INVALID_MEAN_TIME;
}

std::int64_t DateTimeSecond() {
  return clock::UnixSeconds();
}
std::int64_t CurrentTimeSeconds() {
  return clock::UnixSeconds();
}
std::int64_t CurrentTimeMillis() {
  return clock::UnixMilliseconds();
}
int GetDayOfWeek() {
  // The remainder turns a Sunday given as 7 into 0 and leaves 0 to 6 alone.
  return DateTime::Now().Weekday() % 7;
}
DateTime JSTUnixTime(std::int64_t unixSeconds) {
  return DateTime::FromUnix(unixSeconds).ToLocal();
}
std::int64_t GetUnixTime(const DateTime& date) {
  return date.UnixSeconds();
}

bool WithinThePeriod(const Date& state_, const Date& end_) {
  // The start belongs to the period and the end does not, so periods that follow each other share
  // no second.
  const Date now;
  return now.SubSecond(state_) >= 0 && now.SubSecond(end_) < 0;
}

int DifferenceTimeSec(const Date& beforeDate, const Date& afterDate) {
  return afterDate.SubSecond(beforeDate);
}

std::string DifferenceTimeStr(const Date& beforeDate, const Date& afterDate) {
  int day = 0, hour = 0, minute = 0, second = 0;
  TimeSeparate((afterDate.Tick() - beforeDate.Tick()) / Date::NANO_SEC, day, hour, minute, second);
  std::string text;
  if (day >= 1) text += Format("{0}日", day);
  if (hour >= 1) text += Format("{0}小時", hour);
  if (minute > 0) text += Format("{0}分", minute);
  // Seconds are left out once there are hours: 3605 seconds read "1小時". A difference of zero or
  // below passes none of these tests and gets the fallback text.
  if (hour < 1 && second >= 1) text += Format("{0}秒", second);
  return text.empty() ? "還有0秒" : text;
}

// Each remainder drops the larger units before the division: 90061 seconds give 1 day, 1 hour, 1
// minute and 1 second.
void TimeSeparate(std::int64_t time, int& day, int& hour, int& minute, int& second) {
  day = ClampToInt(time / Date::DAY);
  hour = static_cast<int>(time % Date::DAY / Date::HOUR);
  minute = static_cast<int>(time % Date::HOUR / Date::MINUTE);
  second = static_cast<int>(time % Date::MINUTE);
}

bool IsLeapYear(int year) {
  return DateTime::IsLeapYear(year);
}

std::string SecondToText(std::int64_t seconds) {
  const std::int64_t hours = seconds / 3600, minutes = seconds / 60 % 60, rest = seconds % 60;
  if (seconds < 60) return Format("{0}秒", seconds);
  if (hours == 0) return rest == 0 ? Format("{0}分", minutes) : Format("{0}分{1}秒", minutes, rest);
  // Minutes stay even at 0 when seconds follow: 3605 gives "1小時0分5秒".
  if (rest != 0) return Format("{0}小時{1}分{2}秒", hours, minutes, rest);
  return minutes == 0 ? Format("{0}小時", hours) : Format("{0}小時{1}分", hours, minutes);
}

std::string SecondToHMS(std::int64_t seconds) {
  return seconds < 3600 ? Format("{0}:{1:00}", seconds / 60, seconds % 60) : SecondToHMMSS(seconds);
}
std::string SecondToHMMSS(std::int64_t seconds) {
  return Format("{0}:{1:00}:{2:00}", seconds / 3600, seconds / 60 % 60, seconds % 60);
}
std::string SecondToHMM(std::int64_t seconds) {
  return Format("{0}:{1:00}", seconds / 3600, seconds / 60 % 60);
}

void CountFrame() {
  ++frameCount;
  const double now = clock::GameSeconds();
  // The next count starts from now, not from the planned time, so a long pause brings no row of
  // short counts after it.
  if (nextTime > now) return;
  fps = frameCount;
  frameCount = 0;
  nextTime = now + 1;
}

}  // namespace game::Util
