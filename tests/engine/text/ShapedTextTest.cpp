/*
 * Checks how a text is turned into units with widths, and how these are then broken into lines.
 * Shape reads the tags and measures at a given size; BreakLines takes its result together with a
 * width and a line spacing and fills a Lines with ranges of units, baselines and a total height.
 * No label or stage is needed for this.
 */
#include <gtest/gtest.h>

#include "engine/base/Text.h"
#include "engine/text/LineRules.h"
#include "engine/text/ShapedText.h"

namespace engine::text {
namespace {

float Width(std::string_view text, const Style& style = {}) {
  return Shape(text, style)->width;
}

TEST(ShapedText, TagsCountOnlyByWhatTheyDo) {
  // The style's own size is 22, so 44 doubles a sign. The cases below add up such widths: a tag
  // that takes effect has no width itself, one that does not is measured sign by sign.
  const float two = Width("2"), big = Width("2", {.size = 44});
  EXPECT_FLOAT_EQ(big, 2 * two);
  const std::pair<const char*, float> cases[] = {
      {"<color=#FF7D7DFF>2</color>", two},
      {"<color=\"#ff7d7d\">2</color>", two},
      {"<size=44>2</size>", big},
      {"<color=#FF7D7D><size=\"44\">2</size>2</color>", big + two},
      {"<size=44><size=22>2</size>2</size>", big + two},
      {"<size=44>2\n2</size>2", big + two},
      {"<size=44></size>2", two},
      // Whatever lacks its partner or is no tag of ours is plain text.
      {"<size=44>2", Width("<size=44>") + two},
      {"2</size>", Width("</size>") + two},
      {"<b>2</b>", Width("<b>") + two + Width("</b>")},
      {"<size=huge>2</size>", Width("<size=huge>") + two + Width("</size>")},
      {"<color=#FFF>2</color>", Width("<color=#FFF>") + two + Width("</color>")},
      {"<color=#FF7D7D><b>x</color>", Width("<b>x")},
  };
  for (const auto& [text, width] : cases) EXPECT_NEAR(Width(text), width, 0.01f) << text;
  EXPECT_GT(Width("<size=44>2</size>", {.readsTags = false}), big * 3);
}

TEST(ShapedText, BlanksHaveTheirWidth) {
  EXPECT_FLOAT_EQ(Width("\u3000"), 22);
  EXPECT_FLOAT_EQ(Width("\u2001"), 22);
  EXPECT_FLOAT_EQ(Width("\u200B"), 0);
  EXPECT_GT(Width(" "), 3);
  EXPECT_FLOAT_EQ(Width(" "), Width("\u00A0"));
  // The letter spacing stands between the two signs and not after the last.
  EXPECT_FLOAT_EQ(Width("巴士", {.letterSpacing = 5}), 22 + 5 + 22);
}

// One for each 16-bit unit, tags, line ends and second halves of pairs included.
TEST(ShapedText, UnitsAreThoseOfTheText) {
  for (const std::string_view text : {"a𝄐b", "<size=30>𝄐</size>\r\n好", "", "\n\n", "\xFF好"}) {
    EXPECT_EQ(Shape(text, {})->units.size(), ToUnits(CleanText(text)).size()) << text;
  }
}

// Writes the lines one after another with a bar behind each, so an empty last line shows as two
// bars in a row. At size 20, a width of 40 holds two full signs.
std::string Broken(std::string_view text, float width) {
  const ShapedTextPtr shaped = Shape(text, {.size = 20});
  Lines lines;
  BreakLines(*shaped, width, 1, lines);
  std::string result;
  for (const Line& line : lines.lines) {
    result += UnitSubstring(text, static_cast<std::size_t>(line.first),
                            static_cast<std::size_t>(line.end - line.first));
    result += '|';
  }
  return result;
}

TEST(Lines, EndWhereReadersExpectIt) {
  const std::tuple<const char*, float, const char*> cases[] = {
      {"晚安環線", 40, "晚安|環線|"},
      {"晚安，環線", 40, "晚|安，|環線|"},  // no line begins with a comma
      {"說「晚安」", 40, "說|「晚|安」|"},  // nor ends with an opening bracket
      {"等等……好", 60, "等等|……好|"},       // the dots stay together
      {"next stop", 60, "next |stop|"},
      {"next\u00A0stop", 60, "next\u00A0s|top|"},  // a word longer than the line is cut
      {"晚安next", 60, "晚安|next|"},
      {"好\n\n好", 100, "好\n|\n|好|"},
      {"好\n", 100, "好\n||"},
      {"晚安環線", -1, "晚安環線|"},
      {"晚安", 0, "晚|安|"},
  };
  for (const auto& [text, width, expected] : cases) EXPECT_EQ(Broken(text, width), expected) << text;
}

TEST(Lines, AreAsHighAsTheirLargestSign) {
  const ShapedTextPtr shaped = Shape("小\n<size=40>大</size>小\n\n", {.size = 20});
  Lines lines;
  BreakLines(*shaped, -1, 1, lines);
  ASSERT_EQ(lines.lines.size(), 4u);
  const float one = 20 * font::LINE_HEIGHT;
  // Four lines: the second is twice as high for its sign of 40, and the last is the empty one
  // after the final line end. That gives 1 + 2 + 1 + 1.
  EXPECT_NEAR(lines.height, one * 5, 0.01f);
  EXPECT_NEAR(lines.lines[3].baseline - lines.lines[2].baseline, one, 0.01f);
  // The same Lines is filled again, so the old content must go. Spacing stretches the lines after
  // the first: 1 + 2 * 1.5 + 1.5 + 1.5 = 7.
  BreakLines(*shaped, -1, 1.5f, lines);
  EXPECT_NEAR(lines.lines[0].baseline, one / 2 + font::MIDDLE * 20, 0.01f);  // the first line keeps its place
  EXPECT_NEAR(lines.height, one * 7, 0.01f);
}

}  // namespace
}  // namespace engine::text
