/*
 * Checks how texts become numbers, how floats become integers and how random numbers behave.
 * Reading gives nothing unless the whole text is a number that fits, while casts give a result for
 * each input tried, NaN and infinity included.
 */
#include "engine/base/Number.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

#include "engine/base/Random.h"

namespace engine {
namespace {

TEST(Number, ReadsOnlyWholeTexts) {
  EXPECT_EQ(ReadInt(" 42 "), 42);
  EXPECT_EQ(ReadInt("+7"), 7);
  // Written as a difference because 2147483648 does not fit an int, so the negated literal would
  // have a wider type.
  EXPECT_EQ(ReadInt("-2147483648"), -2147483647 - 1);
  EXPECT_EQ(ReadLong("99999999999"), 99999999999);
  for (const char* text : {"", " ", "12a", "1.5", "2147483648", "+-1", "--1", "+", "1 2"}) {
    EXPECT_EQ(ReadInt(text), std::nullopt) << text;
  }
  EXPECT_EQ(ReadFloat(" -2.5E-3 "), -0.0025f);
  EXPECT_EQ(ReadFloat(".5"), 0.5f);
  // Too small for a float rounds to zero, whereas 1e60, too large, gives nothing.
  EXPECT_EQ(ReadFloat("1e-60"), 0.0f);
  for (const char* text : {"", "1e60", "nan", "inf", "-inf", "1,5", "0x10", "-"}) {
    EXPECT_EQ(ReadFloat(text), std::nullopt) << text;
  }
}

TEST(Number, CastsAreTotal) {
  const float none = std::numeric_limits<float>::quiet_NaN(),
              endless = std::numeric_limits<float>::infinity();
  EXPECT_EQ(ToInt(none), 0);
  EXPECT_EQ(ToInt(endless), 2147483647);
  EXPECT_EQ(FloorToInt(-endless), -2147483647 - 1);
  EXPECT_EQ(ToInt(-1.9f), -1);
  EXPECT_EQ(FloorToInt(-1.1f), -2);
  EXPECT_EQ(CeilToInt(1.1f), 2);
  // Halves go to the even neighbour: 2.5 to 2, 3.5 to 4.
  EXPECT_EQ(RoundToInt(2.5f), 2);
  EXPECT_EQ(RoundToInt(3.5f), 4);
  EXPECT_EQ(ClampToInt(1ll << 40), 2147483647);
}

// Numbers that the server computes too: they change as soon as the compiler fuses or widens an operation.
TEST(Number, FloatsRoundAfterEachOperation) {
  // Volatile keeps the compiler from computing the results itself. On paper 225 * 1.04 is 234, but
  // 1.04 as a float lies slightly lower, the product lands just below 234, and the cast cuts it to
  // 233.
  volatile float base = 225, four = 4, hundred = 100, nineteen = 19;
  EXPECT_EQ(ToInt(base * (1.0f + four / hundred)), 233);
  EXPECT_EQ(ToInt(hundred * (1.0f + nineteen / hundred)), 119);
}

TEST(Random, ReachesBothEndsAndRepeatsWithItsSeed) {
  random::Seed(5);
  bool low = false, high = false;
  for (int i = 0; i < 200; ++i) {
    // The bounds may come in either order, and both belong to the range.
    const int value = random::Between(3, 1);
    ASSERT_TRUE(value >= 1 && value <= 3);
    low |= value == 1;
    high |= value == 3;
    const float part = random::Between(-1.0f, 1.0f);
    ASSERT_TRUE(part >= -1 && part <= 1);
  }
  EXPECT_TRUE(low && high);
  EXPECT_EQ(random::Between(4, 4), 4);
  // This range has 2^32 values, one more than a 32-bit count can hold. The call only has to
  // return.
  random::Between(std::numeric_limits<int>::min(), std::numeric_limits<int>::max());
  random::Seed(5);
  const std::uint32_t first = random::Bits();
  random::Seed(5);
  EXPECT_EQ(random::Bits(), first);
  EXPECT_NE(random::SecureBytes(16), random::SecureBytes(16));
}

}  // namespace
}  // namespace engine
