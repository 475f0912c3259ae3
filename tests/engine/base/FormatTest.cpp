/*
 * Runs a table of patterns, each with one argument, through FormatList, then one call through
 * Format with several arguments. Placeholders that cannot be filled stay in the result as they
 * were written, so a bad pattern shows up as text and does not fail.
 */
#include "engine/base/Format.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(Format, Patterns) {
  // Width counts characters, not bytes: three Chinese characters take nine bytes, yet width 9 adds
  // six blanks. 2.675 is stored slightly below its decimal value and still gives 2.68, so rounding
  // does not follow the exact binary value.
  struct {
    const char* pattern;
    FormatArgument argument;
    const char* expected;
  } const CASES[] = {
      {"{0:000}", -7, "-007"},
      {"{0:D4}", 12, "0012"},
      {"{0:#,0}", 0, "0"},
      {"{0:#,0}", 1234567, "1,234,567"},
      {"{0:N0}", -100, "-100"},
      {"{0}", INT64_MIN, "-9223372036854775808"},
      {"{0,3}|", 7, "  7|"},
      {"{0, 9}", "三個字", "      三個字"},
      {"{0,-3}|", 7, "7  |"},
      {"{0,2:D}", 5, " 5"},
      {"{0,0:x2}", 10, "0a"},
      {"{0:X2}", 255, "FF"},
      {"{0:x}", -1, "ffffffff"},
      {"{0}", 0.1f, "0.1"},
      {"{0}", 0.1f + 0.2f, "0.3"},
      {"{0}", 1e7f, "1E+07"},
      {"{0}", 1e-5f, "1E-05"},
      {"{0}", -0.0f, "0"},
      {"{0:F2}", 2.675, "2.68"},
      {"{0:0.00}", 9.996f, "10.00"},
      {"{0:0.0#}", 0.25f, "0.25"},
      {"{0:0.0}", -0.04f, "0.0"},
      {"{0:0}", 0.5f, "1"},
      {"{0:0}", 0.0004f, "0"},
      {"{0:#,0}", 16777216.0f, "16,777,216"},
      {"{0:00}", std::numeric_limits<float>::quiet_NaN(), "NaN"},
      {"{0:00}", "text", "text"},
      {"{{0}} {0}", true, "{0} True"},
      // What is missing or broken stands as it is.
      {"{1}{0}", 5, "{1}5"},
      {"{0", 5, "{0"},
      {"a } {b} {} {0}", 5, "a } {b} {} 5"},
      {"{0:what}", 5, "{0:what}"},
      {"{0:D999999999}", 5, "{0:D999999999}"},
      {"{99999999999999}", 5, "{99999999999999}"},
  };
  // A list of one argument makes {1} a placeholder with nothing behind it.
  for (const auto& one : CASES)
    EXPECT_EQ(FormatList(one.pattern, {&one.argument, 1}), one.expected) << one.pattern;
  // An argument may be used twice or not at all.
  EXPECT_EQ(Format("{1}/{0}/{1}", 1, std::string("b"), "surplus"), "b/1/b");
}

}  // namespace
}  // namespace engine
