// What time it is for the game, and how players read a length of time.
//
//   SvrDate        the server clock: its last time and what has passed since
//   JapaneseDate   the calendar clock: eight hours ahead, for everything that begins and ends on a day
//
// A test day set by the server or by the debug tools replaces the base of both.
#pragma once

#include <concepts>
#include <cstdint>
#include <optional>
#include <string>

#include "engine/base/Number.h"
#include "game/util/Date.h"

namespace game::Util {

// `time` is the real time at which the reply's bytes arrived, read before they are parsed.
void UpdateSvrTime(std::int64_t svrtm, double time);
void UpdateLocalTime(std::int64_t lctm);
void ResetLocalTime();
bool IsLocalTime();

Date SvrDate();  // before the first reply: the device's clock
Date JapaneseDate();
Date SvrJapaneseDate();  // without the test day
bool PassDateCheck();    // before five o'clock, when the game's day has not begun yet

// Dates that mean that something never ends, and that no date is set.
extern const Date PERMANENT_MEAN_TIME;
extern const Date INVALID_MEAN_TIME;
bool IsPermanentMeanDate(const std::optional<Date>& date);
bool IsInvalidMeanDate(const std::optional<Date>& date);

// --- The device's own clock ---

std::int64_t DateTimeSecond();  // unix seconds
std::int64_t CurrentTimeSeconds();
std::int64_t CurrentTimeMillis();
int GetDayOfWeek();                                      // Sunday 0 to Saturday 6
engine::DateTime JSTUnixTime(std::int64_t unixSeconds);  // on the device's clock
std::int64_t GetUnixTime(const engine::DateTime& date);
bool WithinThePeriod(const Date& state_, const Date& end_);

// --- Lengths of time ---

int DifferenceTimeSec(const Date& beforeDate, const Date& afterDate);
// "1日5分7秒", seconds never together with hours.
std::string DifferenceTimeStr(const Date& beforeDate, const Date& afterDate);
void TimeSeparate(std::int64_t time, int& day, int& hour, int& minute, int& second);
bool IsLeapYear(int year);

std::string SecondToText(std::int64_t seconds);   // 1小時2分5秒
std::string SecondToHMS(std::int64_t seconds);    // 59:59, 1:00:00
std::string SecondToHMMSS(std::int64_t seconds);  // 0:00:59
std::string SecondToHMM(std::int64_t seconds);    // 1:01
std::string SecondToText(std::floating_point auto seconds) {
  return SecondToText(std::int64_t{engine::ToInt(seconds)});
}
std::string SecondToHMS(std::floating_point auto seconds) {
  return SecondToHMS(std::int64_t{engine::ToInt(seconds)});
}
std::string SecondToHMMSS(std::floating_point auto seconds) {
  return SecondToHMMSS(std::int64_t{engine::ToInt(seconds)});
}
std::string SecondToHMM(std::floating_point auto seconds) {
  return SecondToHMM(std::int64_t{engine::ToInt(seconds)});
}

// --- Frames a second ---

inline int fps = 0;  // counted over the last whole second
void CountFrame();   // once a frame

}  // namespace game::Util
