/*
 * Fills the places of a pattern with numbers and texts. FormatList copies plain text and hands
 * what stands between two braces to ReadPlace, then PrintPlace prints the value and pads it.
 * Numbers with a form become a Decimal, a string of digits with a movable point, and a Layout that
 * says how many digits to show; Print rounds the one and lays it out by the other. Nothing throws
 * for a bad pattern: such a place stays in the output as it was written.
 */
#include "engine/base/Format.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <cstring>
#include <limits>
#include <optional>

#include "engine/base/Text.h"

namespace engine {
namespace {

using Value = std::variant<std::int64_t, float, double, std::string_view>;

// Patterns come from tables: a slip there must not fill the memory.
constexpr int WIDEST = 200;

// What stands between the braces of one place.
struct Place {
  std::size_t index = 0;
  // Above zero the value is padded in front, below zero behind; 0 means no padding.
  int width = 0;
  std::string_view form;
};

// 0.d1d2d3... times ten to the power of `point`.
struct Decimal {
  // 12.5 is kept as the digits 125 with point 2. The longest integer has 19 digits, which leaves
  // room for the one that rounding may put in front.
  std::array<char, 24> digits;
  int count = 0;
  int point = 0;
  bool negative = false;
};

struct Layout {
  int whole = 1;  // digits before the point, at least
  int least = 0;  // digits behind it, at least and at most
  int most = 0;
  bool grouped = false;
};

std::optional<int> TakeNumber(std::string_view& text) {
  int number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // Fails without a digit, too, and then leaves the text as it was, which PrintNumber relies on to
  // notice a bad count.
  if (error != std::errc() || number > WIDEST || number < -WIDEST) return std::nullopt;
  text.remove_prefix(end - text.data());
  return number;
}

void SkipBlanks(std::string_view& text) {
  while (text.starts_with(' ')) text.remove_prefix(1);
}

std::optional<Place> ReadPlace(std::string_view text) {
  Place place;
  // The test for a digit comes first because TakeNumber would also accept a minus sign.
  if (text.empty() || text[0] < '0' || text[0] > '9') return std::nullopt;
  const std::optional<int> index = TakeNumber(text);
  if (!index) return std::nullopt;
  place.index = *index;
  SkipBlanks(text);
  if (text.starts_with(',')) {
    text.remove_prefix(1);
    SkipBlanks(text);
    const std::optional<int> width = TakeNumber(text);
    if (!width) return std::nullopt;
    place.width = *width;
    SkipBlanks(text);
  }
  if (text.starts_with(':')) {
    // "1,-8:0.00" ends up as index 1, width -8 and form "0.00". The form is taken as it stands,
    // blanks included.
    place.form = text.substr(1);
  } else if (!text.empty()) {
    return std::nullopt;
  }
  return place;
}

// Forms made of signs: 000, 0.00, #,0.
std::optional<Layout> ReadPicture(std::string_view form) {
  Layout layout{.whole = 0};
  bool behindPoint = false;
  for (const char c : form) {
    if (c == '.') {
      behindPoint = true;
    } else if (c == ',') {
      layout.grouped = true;
    } else if (c != '0' && c != '#') {
      return std::nullopt;
    } else if (behindPoint) {
      ++layout.most;
      // The last 0 behind the point decides: "0.0#" shows one to two digits, "0.0#0" three.
      if (c == '0') layout.least = layout.most;
    } else if (c == '0' || layout.whole > 0) {
      ++layout.whole;
    }
  }
  return layout;
}

Decimal DecimalOf(std::int64_t value) {
  Decimal decimal;
  decimal.negative = value < 0;
  // Negated as unsigned, because the lowest 64-bit value has no positive counterpart.
  const std::uint64_t size = decimal.negative ? 0 - static_cast<std::uint64_t>(value) : value;
  const auto end = std::to_chars(decimal.digits.begin(), decimal.digits.end(), size).ptr;
  decimal.count = decimal.point = static_cast<int>(end - decimal.digits.begin());
  return decimal;
}

// Takes the digits that a float really carries, so that 2.675 rounds like the number that people read.
template <class Real>
Decimal DecimalOfReal(Real value) {
  // Whole numbers of this size fit an integer and keep all their digits. It also turns negative
  // zero into plain zero.
  if (std::trunc(value) == value && std::abs(value) < Real(9e18))
    return DecimalOf(static_cast<std::int64_t>(value));
  // Seven digits for a float and fifteen for a double are those that survive the way from decimal
  // and back.
  constexpr int DIGITS = sizeof(Real) == 4 ? 7 : 15;
  char text[40];
  const auto end =
      std::to_chars(text, text + sizeof text, std::abs(value), std::chars_format::scientific, DIGITS - 1).ptr;
  Decimal decimal;
  decimal.negative = value < 0;
  decimal.digits[0] = text[0];
  std::memcpy(&decimal.digits[1], text + 2, DIGITS - 1);
  decimal.count = DIGITS;
  // For a float the text is like "2.675000e+00": one digit, the point, six digits and the e, so
  // the exponent starts at 9. from_chars does not accept its plus sign.
  const char* exponent = text + DIGITS + 2;
  if (*exponent == '+') ++exponent;
  std::from_chars(exponent, end, decimal.point);
  // Scientific form has one digit before the point and Decimal none, so the exponent grows by one.
  ++decimal.point;
  return decimal;
}

void Round(Decimal& decimal, int decimals) {
  // The number of digits that stay. 2.675 to two decimals has point 1 and keeps 3; the next digit
  // is 5, so 267 becomes 268. The sign plays no part, so halves go away from zero.
  const int keep = decimal.point + decimals;
  if (keep >= decimal.count) return;
  // Below zero even the first digit lies too far behind the last place shown to round up, and
  // nothing is left.
  const bool up = keep >= 0 && decimal.digits[keep] >= '5';
  decimal.count = std::max(keep, 0);
  if (!up) return;
  int i = decimal.count - 1;
  for (; i >= 0 && decimal.digits[i] == '9'; --i) decimal.digits[i] = '0';
  if (i >= 0) {
    ++decimal.digits[i];
    return;
  }
  // Reached when all kept digits were nines or none was kept. 9.996 to two decimals turns 999 into
  // 000, then into 1000 with point 2: 10.00. 0.5 to none becomes 1.
  std::copy_backward(decimal.digits.begin(), decimal.digits.begin() + decimal.count,
                     decimal.digits.begin() + decimal.count + 1);
  decimal.digits[0] = '1';
  ++decimal.count;
  ++decimal.point;
}

void Print(std::string& out, Decimal decimal, const Layout& layout) {
  Round(decimal, layout.most);
  // Places outside the stored digits read as 0, which supplies leading zeros, the zeros behind a
  // small number's point and the tail of a large one.
  const auto digit = [&](int i) { return i >= 0 && i < decimal.count ? decimal.digits[i] : '0'; };
  const bool zero = std::all_of(decimal.digits.begin(), decimal.digits.begin() + decimal.count,
                                [](char c) { return c == '0'; });
  // Tested after rounding, so -0.001 by "0.00" prints no minus.
  if (decimal.negative && !zero) out += '-';
  const int point = zero ? 0 : decimal.point;
  const int whole = std::max(point, layout.whole);
  for (int left = whole; left > 0; --left) {
    out += digit(decimal.point - left);
    // `left` counts the digits still due, this one included. In 1234567 the commas follow at 7 and
    // at 4: 1,234,567.
    if (layout.grouped && left > 1 && left % 3 == 1) out += ',';
  }
  int behind = layout.most;
  while (behind > layout.least && digit(decimal.point + behind - 1) == '0') --behind;
  if (behind > 0) out += '.';
  for (int i = 0; i < behind; ++i) out += digit(decimal.point + i);
}

template <class Real>
void PrintGeneral(std::string& out, Real value) {
  if (std::isnan(value) || std::isinf(value)) {
    out += std::isnan(value) ? "NaN" : value < 0 ? "-Infinity" : "Infinity";
    return;
  }
  char text[40];
  // Comparing with 0 is also true for negative zero, which so loses its sign.
  const auto end = std::to_chars(text, text + sizeof text, value == 0 ? Real(0) : value,
                                 std::chars_format::general, sizeof(Real) == 4 ? 7 : 15)
                       .ptr;
  std::replace(text, end, 'e', 'E');
  out.append(text, end);
}

void PrintHex(std::string& out, std::int64_t value, int digits, bool upper) {
  // Negative numbers that fit 32 bits are shown in 32: -1 gives FFFFFFFF and not sixteen digits.
  const bool small = value < 0 && value >= std::numeric_limits<std::int32_t>::min();
  const std::uint64_t bits = small ? static_cast<std::uint32_t>(value) : static_cast<std::uint64_t>(value);
  char text[16];
  const auto end = std::to_chars(text, text + sizeof text, bits, 16).ptr;
  if (end - text < digits) out.append(digits - (end - text), '0');
  out += upper ? UpperAscii({text, end}) : std::string(text, end);
}

bool PrintNumber(std::string& out, const Value& value, std::string_view form) {
  const auto* whole = std::get_if<std::int64_t>(&value);
  const auto* single = std::get_if<float>(&value);
  if (form.empty()) {
    if (whole) {
      Print(out, DecimalOf(*whole), {});
    } else if (single) {
      PrintGeneral(out, *single);
    } else {
      PrintGeneral(out, std::get<double>(value));
    }
    return true;
  }
  const char kind = UpperAscii(form.substr(0, 1))[0];
  std::optional<Layout> layout;
  if (kind == 'D' || kind == 'F' || kind == 'N' || kind == 'X') {
    std::string_view rest = form.substr(1);
    const std::optional<int> given = rest.empty() ? std::nullopt : TakeNumber(rest);
    const int count = given.value_or(kind == 'F' || kind == 'N' ? 2 : 1);
    // What is left over after the count means that it was no number, as in "Fx", and the form is
    // refused. A picture never gets here, as its signs are not among these letters.
    if (!rest.empty() || count < 0) return false;
    if (kind == 'X') {
      if (whole) PrintHex(out, *whole, count, form[0] == 'X');
      return whole != nullptr;
    }
    layout = kind == 'D' ? Layout{.whole = count} : Layout{1, count, count, kind == 'N'};
  } else {
    layout = ReadPicture(form);
  }
  if (!layout) return false;
  // An integer uses 0 here, just to pass the test for finite values. A float is widened for that
  // test alone; its digits are taken from the float itself, or 15 of them would show its error.
  const double real = whole ? 0 : single ? *single : std::get<double>(value);
  if (!std::isfinite(real)) {
    PrintGeneral(out, real);
  } else {
    Print(out, whole ? DecimalOf(*whole) : single ? DecimalOfReal(*single) : DecimalOfReal(real), *layout);
  }
  return true;
}

bool PrintPlace(std::string& out, const Value& value, const Place& place) {
  const std::size_t start = out.size();
  if (const auto* text = std::get_if<std::string_view>(&value)) {
    out += *text;
  } else if (!PrintNumber(out, value, place.form)) {
    return false;
  }
  if (place.width == 0) return true;
  // Measured with UnitCount and not in bytes. With width 8 and 5 units, three blanks are added.
  const std::size_t units = UnitCount(std::string_view(out).substr(start));
  const std::size_t width = std::abs(place.width);
  if (units < width) out.insert(place.width > 0 ? start : out.size(), width - units, ' ');
  return true;
}

}  // namespace

std::string FormatList(std::string_view pattern, std::span<const FormatArgument> arguments) {
  std::string out;
  out.reserve(pattern.size() + 16);
  while (!pattern.empty()) {
    const std::size_t brace = std::min(pattern.find_first_of("{}"), pattern.size());
    out += pattern.substr(0, brace);
    pattern.remove_prefix(brace);
    if (pattern.empty()) break;
    if (pattern.size() > 1 && pattern[1] == pattern[0]) {
      out += pattern[0];
      pattern.remove_prefix(2);
      continue;
    }
    // A closing brace on its own opens no place and is printed as it is.
    const std::size_t end = pattern[0] == '{' ? pattern.find('}') : std::string_view::npos;
    const std::optional<Place> place =
        end == std::string_view::npos ? std::nullopt : ReadPlace(pattern.substr(1, end - 1));
    if (place && place->index < arguments.size() &&
        PrintPlace(out, arguments[place->index].m_Value, *place)) {
      pattern.remove_prefix(end + 1);
    } else {
      // Only the brace is copied, and the scan goes on right behind it. "{5}" with two arguments
      // thus comes out unchanged, and a valid place further on is still filled.
      out += pattern[0];
      pattern.remove_prefix(1);
    }
  }
  return out;
}

}  // namespace engine
