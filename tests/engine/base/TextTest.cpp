/*
 * Checks text handling on UTF-8 strings whose positions are counted in UTF-16 units. Damaged input
 * is never passed through: bytes or half pairs that form no character turn into U+FFFD.
 */
#include "engine/base/Text.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(Text, NeverSplitsACharacterOfTwoUnits) {
  const std::string text = "音𝄐符";
  // The middle sign needs two units, so the count is 1 + 2 + 1. A cut at 2 falls inside it and
  // drops it from either side.
  EXPECT_EQ(UnitCount(text), 4u);
  EXPECT_EQ(UnitSubstring(text, 0, 2), "音");
  EXPECT_EQ(UnitSubstring(text, 0, 3), "音𝄐");
  EXPECT_EQ(UnitSubstring(text, 2), "符");
  EXPECT_EQ(UnitSubstring(text, 9), "");
  EXPECT_EQ(FromUnits(ToUnits(text)), text);
  EXPECT_EQ(FromUnits(ToUnits(text).substr(0, 2)), "音\uFFFD");
}

TEST(Text, DamagedBytesBecomeReplacementSigns) {
  const struct {
    std::string_view bytes;
    const char* expected;
  } CASES[] = {
      {"a\xE9\x9F", "a\uFFFD\uFFFD"},          // cut off
      {"\xC0\x80x", "\uFFFD\uFFFDx"},          // longer than needed
      {"\xED\xA0\x80", "\uFFFD\uFFFD\uFFFD"},  // half a pair
      {"\xF5\x80\x80\x80", "\uFFFD\uFFFD\uFFFD\uFFFD"},
      {"\xE9好", "\uFFFD好"},
      {"好\uFFFD", "好\uFFFD"},
  };
  // A broken sequence gives one sign per bad byte, and a good character right after it survives.
  for (const auto& one : CASES) EXPECT_EQ(CleanText(one.bytes), one.expected);
}

TEST(Text, SplitsTrimsAndReplaces) {
  EXPECT_EQ(Split("a,,b,", ","), (std::vector<std::string>{"a", "", "b", ""}));
  EXPECT_EQ(Split("", ","), std::vector<std::string>{""});
  EXPECT_EQ(Join({"a", "b"}, ", "), "a, b");
  EXPECT_EQ(TrimBlanks(" \u3000\t漢 字\u3000\r\n"), "漢 字");
  EXPECT_EQ(TrimBlanks("\u3000"), "");
  // Inserted text is not searched again, or this would not end.
  EXPECT_EQ(ReplaceAll("aaa", "a", "aa"), "aaaaaa");
  // An empty search text would match everywhere, so nothing is replaced.
  EXPECT_EQ(ReplaceAll("abc", "", "x"), "abc");
}

TEST(Text, OrdersLettersBeforeTheirCase) {
  // Case only breaks ties: "A" comes before "a", but "a1" before "AB" because 1 sorts before B.
  // Comparing all pairs also checks the reverse order and equality.
  const char* const ORDER[] = {"", "A", "a", "a1", "AB", "b", "C", "漢"};
  for (std::size_t i = 0; i < std::size(ORDER); ++i) {
    for (std::size_t j = 0; j < std::size(ORDER); ++j) {
      EXPECT_EQ(CompareText(ORDER[i], ORDER[j]), i < j ? -1 : i > j ? 1 : 0) << ORDER[i] << " " << ORDER[j];
    }
  }
}

}  // namespace
}  // namespace engine
