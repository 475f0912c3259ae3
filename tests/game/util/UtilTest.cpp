/*
 * Checks the general helpers: parsing of numbers, limits, formatting and splitting of texts,
 * escapes and a reader of binary data. Many cases lie at a border, such as an empty text, crossed
 * limits, a sign of two UTF-16 units or a position outside the data, because callers get a
 * substitute value there rather than an error, except from the binary reader, which throws.
 */
#include "game/util/Util.h"

#include "game/util/DataInputStream.h"
#include "game/util/Texts.h"

namespace game {
namespace {

TEST(Util, BadNumbersAreZeroAndNamedInTheLog) {
  Util::SetLogger(nullptr);  // whichever an earlier test has left
  Util::UseReporter = true;
  EXPECT_EQ(Util::ParseInt(" 42 "), 42);
  EXPECT_EQ(Util::ParseInt(""), 0);
  EXPECT_EQ(Util::ParseInt("なし"), 0);
  LogInfo("before");
  EXPECT_EQ(Util::ParseInt("12a"), 0);
  EXPECT_EQ(LastLogLines(2),
            (std::vector<std::string>{"before", "warning: [Util.ParseInt] ParseInt ERROR : 12a"}));
  EXPECT_EQ(Util::ParseUInt("4294967295"), 4294967295u);
  EXPECT_EQ(Util::ParseUInt("-1"), 0u);
  EXPECT_TRUE(Util::ParseBool(" TRUE "));
  EXPECT_FALSE(Util::ParseBool("1"));
  // With the reporter off, plain messages are dropped but exceptions are still logged, so "always"
  // stays the last line.
  Util::UseReporter = false;
  Util::Err(std::runtime_error("always"));
  Util::Err("never");
  EXPECT_EQ(LastLogLines(1)[0], "error: [UtilTest.TestBody] always");
}

TEST(Util, RangesWithCrossedBoundsAndNotANumber) {
  // The lower limit is tested first: 5 is below 10 and gives 10, although that exceeds the upper
  // limit of 1.
  EXPECT_EQ(Util::Range(5, 10, 1), 10);
  EXPECT_EQ(Util::Range(11, 10, 1), 1);
  EXPECT_EQ(Util::Range(11, 1, 10), 10);
  // Comparisons with NaN are false, so a simple maximum could return it; LargeOf must yield the
  // real number.
  EXPECT_EQ(Util::LargeOf(NAN, -1e30f), -1e30f);
  EXPECT_FALSE(Util::InRange(NAN, 0.0f, 1.0f));
  // The result is the step that may be taken, not the new value: 5 + 10 stops at 8, which leaves
  // 3.
  EXPECT_EQ(Util::NumberPickerButtonProc(5, 1, 8, 10), 3);
  EXPECT_EQ(Util::NumberPickerButtonProc(5, 1, 8, -10), -4);
  EXPECT_EQ(Util::NumberPickerButtonProc(8, 1, 8, 1), 0);
}

TEST(Texts, Numbers) {
  EXPECT_EQ(Util::CammaText(1'000'000), "1,000,000");
  EXPECT_EQ(Util::DigitNumber(1000), 4);
  EXPECT_EQ(Util::Padding(42, 5), "00042");
  EXPECT_EQ(Util::HanToZenNum(-12), "-１２");
  EXPECT_EQ(Util::HanToZenNumUnder10(10), "10");
  EXPECT_EQ(Util::UTF8circleNum(20), "⑳");
  EXPECT_EQ(Util::UTF8circleNum(21), "");
  EXPECT_EQ(Util::DownloadSizeString(1'572'864), "1.50");
  // This is one byte less than 10 MiB. The digits are cut, not rounded, so it does not show as
  // 10.00.
  EXPECT_EQ(Util::DownloadSizeString(10'485'759), "9.99");
  EXPECT_EQ(Util::DownloadSizeString(-5), "0.00");
  EXPECT_EQ(Util::DownloadGigaSizeString(std::int64_t{5} << 40), "5120.00");
}

TEST(Texts, Pieces) {
  using List = std::vector<std::string>;
  EXPECT_EQ(Util::StringSplitLength("abcdefg", 3, 0), (List{"abc", "def", "g"}));
  // The last argument limits the number of pieces, and the rest, here "g", is dropped. Zero means
  // no limit.
  EXPECT_EQ(Util::StringSplitLength("abcdefg", 3, 2), (List{"abc", "def"}));
  // The sign 𝄐 takes two units. After "ab" only one is left, so the whole sign moves to the next
  // piece.
  EXPECT_EQ(Util::StringSplitLength("ab𝄐cd", 3, 0), (List{"ab", "𝄐c", "d"}));
  EXPECT_EQ(Util::StringSplitLength("ab", 0, 0), (List{"a", "b"}));
  // The empty piece is skipped, while one that is no number becomes 0.
  EXPECT_EQ(Util::StringSplitNumber("1,,x,3", ","), (std::vector<int>{1, 0, 3}));
  // Only complete pairs are replaced: the closing tag at the start and the opening one at the end
  // stay as text.
  EXPECT_EQ(Util::ParseNumberTag("</n>得到<n>12000</n>與<n>5</n>，<n>7", "<n>", "</n>"),
            "</n>得到12,000與5，<n>7");
  EXPECT_EQ(Util::SetRichTextColorInt("x", 255, 0, 16, 128), "<color=#ff001080>x</color>");
  std::string text = "ab@cd";
  Util::setInsert(text, "-");
  EXPECT_EQ(text, "ab-@cd");
  text = "n@a*n@b*";
  Util::StringChengeMeta(text, "+", "*");
  EXPECT_EQ(text, "a+b+");
  EXPECT_EQ(Util::RemoveFileExtension("a.b.c"), "a.b");
  EXPECT_EQ(Util::AllNumberOfText("第12章-3"), "123");
}

TEST(Texts, Escapes) {
  const struct {
    const char* text;
    const char* plain;  // null when it cannot be decoded
  } CASES[] = {
      {"plain", "plain"},
      {R"(\u4e2d\/\\)", "中/\\"},
      {R"(\ud834\udd10\ud834x)", "𝄐\uFFFDx"},
      {R"(\x41\101\7\e\cA)", "AA\a\x1B\x01"},
      {R"(\漢\)", "漢"},
      {R"(\q)", nullptr},
      {R"(\u12)", nullptr},
      {R"(\x4)", nullptr},
      {R"(\9)", nullptr},
      {R"(\_)", nullptr},
      {R"(\c1)", nullptr},
  };
  for (const auto& one : CASES) {
    const std::optional<std::string> expected =
        one.plain ? std::optional<std::string>(one.plain) : std::nullopt;
    // One bad escape makes the whole text undecodable, whereas half of a surrogate pair only turns
    // into U+FFFD.
    EXPECT_EQ(Util::UnicodeDecode(one.text), expected) << one.text;
  }
  EXPECT_EQ(Util::UrlEncode("a b&音"), "a%20b%26%E9%9F%B3");
  // A plus stays a plus, and a percent sign without two hex digits after it is kept as written.
  EXPECT_EQ(Util::UrlDecode("a%20b%26%E9%9F%B3+%zz"), "a b&音 %zz");
  EXPECT_EQ(Util::BytesToUnicode(Util::UnicodeToBytes("a𝄐")), "a𝄐");
  EXPECT_EQ(Util::GetMD5HashString(""), "D41D8CD98F00B204E9800998ECF8427E");
}

TEST(DataInputStream, ReadsInBothOrdersAndNeverBeyondTheEnd) {
  const std::string_view bytes("\0\0\0\x0D\xFF\xFEIHDR", 10);
  DataInputStream big(bytes, DataInputStream::Endian::BIG), little(bytes, DataInputStream::Endian::LITTLE);
  EXPECT_EQ(big.ReadInt32(), 13);
  EXPECT_EQ(big.ReadInt16(), -2);
  // The same bytes read from the other end: 0x0D000000 is 218103808, and 0xFEFF as a signed number
  // is -257.
  EXPECT_EQ(little.ReadInt32(), 218103808);
  EXPECT_EQ(little.ReadInt16(), -257);
  EXPECT_EQ(big.ReadStringUTF8(4), "IHDR");
  EXPECT_THROW(big.ReadInt8(), std::out_of_range);
  big.Seek(-4, SeekOrigin::END);
  EXPECT_EQ(big.offest, 6);
  EXPECT_THROW(big.ReadNewBuffer(5), std::out_of_range);
  EXPECT_THROW(big.ReadNewBuffer(-1), std::out_of_range);
  // The failed reads left the position at 6, so this moves it to -1. Moving outside is allowed;
  // only the read throws, and it leaves the position unchanged.
  big.Skip(-7);
  EXPECT_THROW(big.ReadInt16(), std::out_of_range);
  EXPECT_EQ(big.offest, -1);
}

}  // namespace
}  // namespace game
