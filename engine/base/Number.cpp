/*
 * Turns texts and floating values into numbers without exceptions. The float functions round first
 * and then share Whole, which settles not-a-number and range; the readers trim with NumberIn and
 * share one template for integers and one for reals. from_chars does the reading, so the locale
 * has no effect.
 */
#include "engine/base/Number.h"

#include <charconv>
#include <cmath>
#include <limits>

namespace engine {
namespace {

constexpr int LOWEST = std::numeric_limits<int>::min();
constexpr int HIGHEST = std::numeric_limits<int>::max();

// Every float is a double, so one rule serves both.
int Whole(double value) {
  // Must come first: not-a-number fails both range checks, and casting it to int is undefined.
  if (std::isnan(value)) return 0;
  if (value <= LOWEST) return LOWEST;
  // Both limits are exact in a double, so 3e9 gives 2147483647 and the cast sees only values that
  // fit.
  if (value >= HIGHEST) return HIGHEST;
  return static_cast<int>(value);
}

// Blanks and a plus sign are ours to take off; from_chars knows only the minus.
std::string_view NumberIn(std::string_view text) {
  const auto blank = [](char c) { return c == ' ' || (c >= '\t' && c <= '\r'); };
  while (!text.empty() && blank(text.front())) text.remove_prefix(1);
  while (!text.empty() && blank(text.back())) text.remove_suffix(1);
  // "+5" becomes "5", while "+-5" keeps its plus and is then refused by from_chars.
  if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
  return text;
}

template <class T>
std::optional<T> ReadWhole(std::string_view text) {
  text = NumberIn(text);
  const char* end = text.data() + text.size();
  T value{};
  const auto result = std::from_chars(text.data(), end, value);
  // Reading must also reach the end: "12a" yields 12 but stops at the letter, and fails.
  if (result.ec != std::errc() || result.ptr != end) return std::nullopt;
  return value;
}

template <class T>
std::optional<T> ReadReal(std::string_view text) {
  text = NumberIn(text);
  // "inf" and "nan" are words to us.
  const std::size_t first = text.starts_with('-') ? 1 : 0;
  if (text.size() <= first || (text[first] != '.' && (text[first] < '0' || text[first] > '9')))
    return std::nullopt;
  const char* end = text.data() + text.size();
  T value{};
  const auto result = std::from_chars(text.data(), end, value);
  if (result.ptr != end || result.ec == std::errc::invalid_argument) return std::nullopt;
  if (result.ec == std::errc()) return value;
  // Out of range: what is too small to hold counts as 0, what is too large fails.
  long double wide = 0;
  // The wider type tells the two cases apart: read as a float, "1e-60" gives 0 and "1e60" fails.
  if (std::from_chars(text.data(), end, wide).ec == std::errc() && std::abs(wide) < 1) return T{0};
  return std::nullopt;
}

}  // namespace

int ToInt(float value) {
  return Whole(value);
}
int ToInt(double value) {
  return Whole(value);
}
int FloorToInt(float value) {
  return Whole(std::floor(value));
}
int FloorToInt(double value) {
  return Whole(std::floor(value));
}
int CeilToInt(float value) {
  return Whole(std::ceil(value));
}
int RoundToInt(float value) {
  // nearbyint follows the current rounding mode; under the default one 2.5 gives 2 and 3.5 gives
  // 4.
  return Whole(std::nearbyint(value));
}

std::optional<int> ReadInt(std::string_view text) {
  return ReadWhole<int>(text);
}
std::optional<std::int64_t> ReadLong(std::string_view text) {
  return ReadWhole<std::int64_t>(text);
}
std::optional<float> ReadFloat(std::string_view text) {
  return ReadReal<float>(text);
}
std::optional<double> ReadDouble(std::string_view text) {
  return ReadReal<double>(text);
}

int ClampToInt(std::int64_t value) {
  return value < LOWEST ? LOWEST : value > HIGHEST ? HIGHEST : static_cast<int>(value);
}

}  // namespace engine
