// One formatter for all patterns of the game: texts in tables and scripts carry numbered places.
//
//   {0}              the argument; a float with up to 7 digits (0.1), a double with up to 15
//   {0:000} {0:D4}   at least so many digits, the sign in front (-007)
//   {0:0.00} {0:F2}  so many decimals
//   {0:#,0} {0:N0}   thousands parted by commas
//   {0:x2} {0:X2}    hexadecimal
//   {0,3} {0,-3}     blanks on the left, or on the right, up to so many characters; may precede a form
//   {{ }}            a brace
//
// A missing argument leaves its place standing, and a broken place stands as it is. Surplus arguments are
// ignored.
#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <variant>

namespace engine {

class FormatArgument {
 public:
  FormatArgument(std::integral auto value) : m_Value(static_cast<std::int64_t>(value)) {}
  FormatArgument(bool value) : m_Value(std::string_view(value ? "True" : "False")) {}
  FormatArgument(float value) : m_Value(value) {}
  FormatArgument(double value) : m_Value(value) {}
  FormatArgument(std::string_view value) : m_Value(value) {}
  FormatArgument(const std::string& value) : m_Value(std::string_view(value)) {}
  FormatArgument(const char* value) : m_Value(std::string_view(value ? value : "")) {}

 private:
  friend std::string FormatList(std::string_view pattern, std::span<const FormatArgument> arguments);
  std::variant<std::int64_t, float, double, std::string_view> m_Value;
};

std::string FormatList(std::string_view pattern, std::span<const FormatArgument> arguments);

template <class... Arguments>
std::string Format(std::string_view pattern, const Arguments&... arguments) {
  if constexpr (sizeof...(Arguments) == 0) {
    return FormatList(pattern, {});
  } else {
    const FormatArgument list[] = {FormatArgument(arguments)...};
    return FormatList(pattern, list);
  }
}

}  // namespace engine
