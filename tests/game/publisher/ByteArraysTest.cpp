/*
 * Pins down the byte layout of arrays, texts, decimals and ids, then checks that reading returns
 * what was written and that lengths out of range are refused. Most of the layouts open with three
 * bytes of length or count, high byte first, while the numbers behind them have the low byte
 * first. Whoever changes a layout breaks the first test even if writing and reading still agree.
 */
#include "game/publisher/ByteArrays.h"

#include <gtest/gtest.h>

#include "engine/base/Digest.h"

namespace game::publisher {
namespace {

using Bytes = ByteArrayExtension;
using Texts = std::vector<std::optional<std::string>>;

TEST(ByteArrays, StandAsAgreed) {
  // A list of texts has its count, a flag for each text with 0 for null, and then each present
  // text with its length. That length counts UTF-16 units though the bytes are UTF-8, so the sign
  // of four bytes has length 2. A single string is UTF-16 with its length in bytes. Decimals in an
  // array put their parts in the order 4, 3, 1, 2, and a Guid has no length in front.
  const std::pair<std::string, std::string> cases[] = {
      {Bytes::GetBytes(std::vector{1, 2, 3}), "00000c010000000200000003000000"},
      {Bytes::GetBytes(std::vector<bool>{}), "000000"},
      {Bytes::GetBytes(std::vector<bool>{true, false}), "0000020100"},
      {Bytes::GetBytes(Texts{std::nullopt, "ab"}),
       "000002000100000"
       "26162"},
      {Bytes::GetBytes(Texts{"𝄐"}), "00000101000002f09d8490"},
      {Bytes::GetBytes("ab"), "00000461006200"},
      {Bytes::GetBytes(Decimal{1, 2, 3, 4}), "00001001000000020000000300000004000000"},
      {Bytes::GetBytes(std::vector{Decimal{1, 2, 3, 4}}), "00001004000000030000000100000002000000"},
      {Bytes::GetBytes(Guid{0x01020304, 0x0506, 0x0708, {9, 10, 11, 12, 13, 14, 15, 16}}),
       "0403020106050807090a0b0c0d0e0f10"},
  };
  for (const auto& [bytes, expected] : cases) EXPECT_EQ(ToHex(bytes), expected);
}

TEST(ByteArrays, ReadBackWhatWasWritten) {
  EXPECT_EQ(Bytes::GetArray<double>(Bytes::GetBytes(std::vector{1.5, -2.0})), (std::vector{1.5, -2.0}));
  EXPECT_EQ(Bytes::GetArray<bool>(Bytes::GetBytes(std::vector{true, false})), (std::vector{true, false}));
  const Texts texts = {"晚安", std::nullopt, "", "𝄐a"};
  EXPECT_EQ(Bytes::GetStrings(Bytes::GetBytes(texts)), texts);
  EXPECT_EQ(Bytes::GetString(Bytes::GetBytes("晚安𝄐")), "晚安𝄐");
  // An empty single string reads back as none, unlike the empty text within the list above.
  EXPECT_FALSE(Bytes::GetString(Bytes::GetBytes("")));
  const Decimal decimal{1, 2, 3, 4};
  EXPECT_EQ(Bytes::GetDecimal(Bytes::GetBytes(decimal)), decimal);
  EXPECT_EQ(Bytes::GetDemicals(Bytes::GetBytes(std::vector{decimal})), std::vector{decimal});
  const DateTime date(2024, 1, 2, 3, 4, 5, DateKind::LOCAL);
  EXPECT_EQ(Bytes::GetDateTime(Bytes::GetBytes(date)), date);
  EXPECT_EQ(Bytes::GetDateTime(Bytes::GetBytes(date)).Kind(), DateKind::LOCAL);
}

TEST(ByteArrays, TooLongAndTooShort) {
  std::string bytes(3, '\0');
  EXPECT_EQ(Bytes::Write3BytesBigEndian(bytes, 0, 16'777'215), 3u);
  EXPECT_EQ(ToHex(bytes), "ffffff");
  EXPECT_THROW(Bytes::Write3BytesBigEndian(bytes, 0, 16'777'216), std::length_error);
  EXPECT_THROW(Bytes::Write3BytesBigEndian(bytes, 0, -1), std::length_error);
  // This is 261 short of the largest number three bytes can hold, and is refused all the same.
  EXPECT_THROW(Bytes::GetBytes(Texts{std::string(16'776'954, 'a')}), std::length_error);
  // The buffer still holds ffffff, a length with nothing behind it.
  EXPECT_THROW(Bytes::GetArray<int>(bytes), std::out_of_range);
  // One text is announced with two letters, but just one follows. The size of 8 is given because
  // the literal contains zeros.
  EXPECT_THROW(Bytes::GetStrings(std::string("\0\0\1\1\0\0\2a", 8)), std::out_of_range);
}

}  // namespace
}  // namespace game::publisher
