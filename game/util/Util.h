// Util is the game's drawer of small helpers. Each topic has its own header: reading and comparing numbers
// and the log (here), Texts.h, Clocks.h.
#pragma once

#include <algorithm>
#include <cmath>
#include <concepts>
#include <cstdint>
#include <exception>
#include <source_location>
#include <string_view>

#include "engine/base/Callable.h"
#include "engine/base/Log.h"

namespace game::Util {

// --- The log ---

// Set by the web configuration. Without it only the text of a failure is written.
inline bool UseReporter = false;
// For tests: errors and warnings are written under any configuration.
void ReportAllFaults(bool on);
// Takes the lines instead of the engine's log.
void SetLogger(engine::Callable<void(engine::LogLevel, std::string_view)> logger);

// Each line begins with its origin: "[Util.ParseInt] ParseInt ERROR : abc".
using Origin = std::source_location;
void Err(std::string_view message, const Origin& origin = Origin::current());
void Err(const std::exception& failure, const Origin& origin = Origin::current());
void Warning(std::string_view message, const Origin& origin = Origin::current());
void Tr(std::string_view message, const Origin& origin = Origin::current());

// --- Numbers from texts ---

// The whole text must be a number; blanks around it are allowed. Anything else gives 0 or false and a
// warning; an empty text gives them without one.
int ParseInt(std::string_view text);  // "なし" is a silent 0
std::uint32_t ParseUInt(std::string_view text);
std::int64_t ParseLong(std::string_view text);
float ParseFloat(std::string_view text);
bool ParseBool(std::string_view text);  // "True" or "False" in any letter case

// --- Comparing ---

// Not-a-number lies below every number and equals itself.
template <class T>
bool IsBelow(const T& a, const T& b) {
  if constexpr (std::floating_point<T>) {
    return a < b || (std::isnan(a) && !std::isnan(b));
  } else {
    return a < b;
  }
}
template <class T>
bool InRange(const T& value, const T& min, const T& max) {
  return !IsBelow(value, min) && !IsBelow(max, value);
}
template <class T>
T LargeOf(const T& a, const T& b) {
  return IsBelow(b, a) ? a : b;
}
template <class T>
T SmallOf(const T& a, const T& b) {
  return IsBelow(b, a) ? b : a;
}
// The lower bound wins when the bounds are crossed.
template <class T>
T Range(const T& value, const T& min, const T& max) {
  if (IsBelow(value, min)) return min;
  return IsBelow(max, value) ? max : value;
}

// How far a number picker may move from `count` when a button asks for `add`.
int NumberPickerButtonProc(int count, int min, int max, int add);

}  // namespace game::Util
