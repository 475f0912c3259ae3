/*
 * Compares hashes and ciphers with fixed results, and sends Base64, AES and compressed data there
 * and back. Input that cannot be decoded gives an empty optional, which keeps it apart from a
 * valid empty result. Deflated supplies the compressed streams that the inflate test then damages
 * or limits.
 */
#include "engine/base/Digest.h"

#include <gtest/gtest.h>
#include <zlib.h>

#include <vector>

namespace engine {
namespace {

std::string Deflated(const std::string& bytes) {
  z_stream stream{};
  // Negative window bits make a raw stream without zlib header or checksum.
  deflateInit2(&stream, 9, Z_DEFLATED, -MAX_WBITS, 8, Z_DEFAULT_STRATEGY);
  // With room for the worst case, a single deflate call with Z_FINISH completes the stream.
  std::string out(deflateBound(&stream, bytes.size()), '\0');
  stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
  stream.avail_in = bytes.size();
  stream.next_out = reinterpret_cast<Bytef*>(out.data());
  stream.avail_out = out.size();
  deflate(&stream, Z_FINISH);
  out.resize(stream.total_out);
  deflateEnd(&stream);
  return out;
}

TEST(Digest, KnownValues) {
  EXPECT_EQ(ToHex(Md5("abc")), "900150983cd24fb0d6963f7d28e17f72");
  EXPECT_EQ(ToHex(Sha256("")), "e3b0c44298fc1c149afbf4c8996fb92427ae41e4649b934ca495991b7852b855");
  EXPECT_EQ(ToHex(HmacSha256("Jefe", "what do ya want for nothing?")),
            "5bdcc146bf60754e6a042426089575c75a003f089d2739839dec58b964ec3843");
  EXPECT_EQ(Crc32("123456789"), 0xCBF43926u);
  EXPECT_EQ(Crc32(""), 0u);
  EXPECT_EQ(Fnv1(""), 2166136261u);
  // FNV-1 multiplies before it mixes in the byte; the reverse order, FNV-1a, gives another value
  // here.
  EXPECT_EQ(Fnv1("a"), 0x050C5D7Eu);
}

TEST(Digest, Base64) {
  for (const char* text : {"", "f", "fo", "foo", "foob"}) EXPECT_EQ(FromBase64(ToBase64(text)), text);
  // The 16 bits split into 111111, 111111 and 1110 filled up to 111000, which is 56 or "4".
  EXPECT_EQ(ToBase64("\xFF\xFE"), "//4=");
  EXPECT_EQ(FromBase64("Zm9v\r\nYg==\n"), "foob");
  // Padding must be present, complete and last.
  for (const char* text : {"Zg", "Z===", "Zg=a", "Zg==Zg==", "Z*==", "===="})
    EXPECT_FALSE(FromBase64(text)) << text;
}

TEST(Digest, Ciphers) {
  const std::string key(16, 'k'), start(16, 's');
  const auto sealed = Encrypt(Cipher::AES, key, start, "sixteen letters!");
  ASSERT_TRUE(sealed);
  // The text fills one block of 16 exactly, so padding adds a whole second one.
  EXPECT_EQ(sealed->size(), 32u);
  EXPECT_EQ(Decrypt(Cipher::AES, key, start, *sealed), "sixteen letters!");
  EXPECT_FALSE(Decrypt(Cipher::AES, key, start, sealed->substr(0, 31)));
  EXPECT_FALSE(Decrypt(Cipher::AES, std::string(20, 'k'), start, *sealed));
  EXPECT_FALSE(Decrypt(Cipher::AES, key, "short", *sealed));
  // The last argument turns padding off, and then 11 bytes are no whole block.
  EXPECT_FALSE(Encrypt(Cipher::AES, key, start, "not a block", false));
  // The key three times over is single DES: the published pair for this key.
  const std::string des = "\x13\x34\x57\x79\x9B\xBC\xDF\xF1";
  const auto block = Encrypt(Cipher::TRIPLE_DES, des + des + des, std::string(8, '\0'),
                             "\x01\x23\x45\x67\x89\xAB\xCD\xEF", false);
  ASSERT_TRUE(block);
  EXPECT_EQ(ToHex(*block), "85e813540f0ab405");
}

TEST(Digest, InflateStopsAtDamageAndAtItsLimit) {
  const std::string plain(300'000, 'x'), packed = Deflated(plain);
  EXPECT_EQ(Inflate(packed), plain);
  EXPECT_EQ(Inflate(packed, plain.size()), plain);
  // The limit is inclusive: 300,000 bytes pass at 300,000 and fail at 299,999.
  EXPECT_FALSE(Inflate(packed, plain.size() - 1));
  EXPECT_FALSE(Inflate(packed.substr(0, packed.size() / 2)));
  EXPECT_FALSE(Inflate("\xFF\xFF\xFF"));
  EXPECT_FALSE(Inflate(""));
  // Even an empty text has a stream of some bytes; no bytes at all are a broken stream.
  EXPECT_EQ(Inflate(Deflated("")), "");
}

}  // namespace
}  // namespace engine
