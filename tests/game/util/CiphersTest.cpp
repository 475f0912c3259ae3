/*
 * Checks that text encrypted with either cipher comes back under its own key, and that a wrong key
 * or a shortened parcel does not yield it. It also pins the light cipher's byte layout, the sizes
 * of password bytes and the repeatability of the seeded number generators.
 */
#include "game/util/Ciphers.h"

#include "game/util/Checksums.h"
#include "game/util/XorShift.h"

namespace game {
namespace {

const std::string KEY = "0123456789abcdef";

TEST(Ciphers, ParcelsOpenWithTheirKeyAlone) {
  std::string near = KEY;
  near[15] = 'g';
  for (const Util::CipherType type : {Util::CipherType::AES, Util::CipherType::XorCBC}) {
    for (const int size : {1, 16, 17, 1000}) {
      const std::string plain(size, 'x'), parcel = Util::Encrypt(plain, KEY, type);
      EXPECT_EQ(Util::Decrypt(parcel, KEY, type), plain) << size;
      // The light cipher's last key word does not reach a single byte.
      if (size >= 16) EXPECT_NE(Util::Decrypt(parcel, near, type), plain) << size;
      // The same text and key give a different parcel each time, so two parcels cannot be compared
      // to see whether their texts match.
      EXPECT_NE(Util::Encrypt(plain, KEY, type), parcel);
      EXPECT_FALSE(Util::Decrypt(parcel.substr(0, 28), KEY, type));
    }
    EXPECT_THROW(Util::Encrypt("", KEY, type), std::invalid_argument);
  }
  EXPECT_THROW(AES::Encrypt("x", "20 bytes of a key..."), std::invalid_argument);
  EXPECT_EQ(AES::Encrypt(std::string(16, 'x'), KEY).size(), 48u);
  EXPECT_EQ(Util::PasswordBytes(std::string(17, 'p')).size(), 24u);
  EXPECT_EQ(Util::PasswordBytes(std::string(40, 'p')), std::string(32, 'p'));
}

TEST(Ciphers, TheLightOneKeepsItsLayout) {
  const std::string parcel = XorCBC::Encrypt("a", KEY);
  ASSERT_EQ(parcel.size(), 44u);
  EXPECT_EQ(parcel.substr(32), std::string("\1\0\0\0\x7E\x5D\x0C\x05\1\0\0\0", 12));
  // A length that does not fit.
  std::string lying = parcel;
  // The last four bytes hold the length 1, low byte first. Changing byte 43 turns it into
  // 0x7F000001, far beyond the data, and Decrypt must return nothing.
  lying[43] = '\x7F';
  EXPECT_FALSE(XorCBC::Decrypt(lying, KEY));
}

TEST(XorShift, FollowsItsSeed) {
  // The fifth number of the published sequence.
  XorShift128 one(88675123), other(88675123);
  EXPECT_EQ(one.Next(), 516391518u);
  other.Next();
  EXPECT_EQ(one.Next(), other.Next());
  XorShift128Plus wide(5), same(5);
  EXPECT_EQ(wide.Next(), same.Next());
  EXPECT_NE(wide.Next(), 0u);
}

}  // namespace
}  // namespace game
