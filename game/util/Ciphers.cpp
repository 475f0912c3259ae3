/*
 * Turns bytes and a key into a parcel that carries its own start vector, and back. The functions
 * in Util first bring a password to a length that Check accepts, then hand over to AES or XorCBC.
 * XorCBC works on little-endian words and finds its trailer from the parcel's end. Wrong arguments
 * throw, while a parcel that fails to open gives nullopt.
 */
#include "game/util/Ciphers.h"

#include <bit>
#include <mutex>
#include <stdexcept>

#include "engine/base/Digest.h"
#include "engine/base/Random.h"
#include "game/util/Checksums.h"
#include "game/util/XorShift.h"

namespace game {
namespace {

constexpr std::size_t BLOCK = 16;
constexpr std::size_t TRAILER = 28;
constexpr int TURN = 7;

using Words = std::array<std::uint32_t, 4>;

void Check(const char* name, std::string_view source, std::size_t least, std::string_view key) {
  if (source.size() < least)
    throw std::invalid_argument(Format("{0} error. srcSize = {1}.", name, source.size()));
  if (key.size() != 16 && key.size() != 24 && key.size() != 32) {
    throw std::invalid_argument(Format("{0} error. illegal password length = {1}.", name, key.size()));
  }
}

// The lowest byte comes first: 78 56 34 12 reads as 0x12345678. The unsigned cast keeps a byte
// from 0x80 up from spreading its sign over the other bits.
std::uint32_t WordAt(std::string_view bytes, std::size_t place) {
  std::uint32_t word = 0;
  for (int i = 3; i >= 0; --i) word = word << 8 | static_cast<unsigned char>(bytes[place + i]);
  return word;
}

void PutWord(std::string& bytes, std::size_t place, std::uint32_t word) {
  for (int i = 0; i < 4; ++i) bytes[place + i] = static_cast<char>(word >> (8 * i));
}

Words WordsAt(std::string_view bytes, std::size_t place) {
  return {WordAt(bytes, place), WordAt(bytes, place + 4), WordAt(bytes, place + 8),
          WordAt(bytes, place + 12)};
}

// Each quarter of the key is hashed to one word, so keys of 16, 24 and 32 bytes, in parts of 4, 6
// and 8, all give four words.
Words KeyWords(std::string_view key) {
  const std::size_t part = key.size() / 4;
  Words words;
  for (std::size_t i = 0; i < 4; ++i) words[i] = FNV1::Compute(key.substr(i * part, part));
  return words;
}

Words NewVector() {
  static std::mutex lock;
  static XorShift128 random;
  // All calls share one generator, so the lock has to span the four draws.
  const std::lock_guard guard(lock);
  return {random.Next(), random.Next(), random.Next(), random.Next()};
}

std::size_t BlocksOf(std::size_t length) {
  return std::max<std::size_t>((length + BLOCK - 1) / BLOCK, 1);
}

}  // namespace

std::string AES::Encrypt(std::string_view source, std::string_view key) {
  Check("AES.Encrypt", source, 1, key);
  const std::string vector = random::SecureBytes(BLOCK), zero(BLOCK, '\0');
  // Without padding the vector fills exactly one block, so Decrypt finds the body from byte 16 on.
  const auto head = engine::Encrypt(Cipher::AES, key, zero, vector, false);
  const auto body = engine::Encrypt(Cipher::AES, key, vector, source);
  if (!head || !body) throw std::runtime_error("AES.Encrypt error.");
  return *head + *body;
}

std::optional<std::string> AES::Decrypt(std::string_view source, std::string_view key) {
  Check("AES.Decrypt", source, 1, key);
  const std::string zero(BLOCK, '\0');
  const auto vector = engine::Decrypt(Cipher::AES, key, zero, source.substr(0, BLOCK), false);
  if (!vector || source.size() <= BLOCK) return std::nullopt;
  return engine::Decrypt(Cipher::AES, key, *vector, source.substr(BLOCK));
}

std::string XorCBC::Encrypt(std::string_view source, std::string_view key) {
  Check("XorCBC.Encrypt", source, 1, key);
  const std::size_t body = BlocksOf(source.size()) * BLOCK;
  std::string parcel(source);
  // Fills the last block with zeros and makes room for the trailer: 20 bytes need 2 blocks, so the
  // parcel has 32 + 28 = 60.
  parcel.resize(body + TRAILER);
  const Words keys = KeyWords(key), vector = NewVector();
  Words before = vector;
  for (std::size_t place = 0; place < body; place += BLOCK) {
    Words words = WordsAt(parcel, place);
    for (std::size_t i = 0; i < 4; ++i) {
      words[i] = std::rotl(words[i] ^ before[i] ^ keys[i], TURN);
      PutWord(parcel, place + 4 * i, words[i]);
    }
    before = words;
  }
  for (std::size_t i = 0; i < 4; ++i) PutWord(parcel, body + 4 * i, vector[i]);
  PutWord(parcel, body + 16, Version);
  // Hashes the source, because the parcel holds enciphered blocks by now.
  PutWord(parcel, body + 20, FNV1::Compute(source));
  PutWord(parcel, body + 24, static_cast<std::uint32_t>(source.size()));
  return parcel;
}

std::optional<std::string> XorCBC::Decrypt(std::string_view source, std::string_view key) {
  Check("XorCBC.Decrypt", source, TRAILER, key);
  const std::size_t length = WordAt(source, source.size() - 4);
  const std::size_t body = BlocksOf(length) * BLOCK;
  // Has to come before the loop: a stored length larger than the parcel can hold would make it
  // read past the end.
  if (source.size() < body + TRAILER) return std::nullopt;
  const Words keys = KeyWords(key);
  Words before = WordsAt(source, source.size() - TRAILER);
  std::string plain(body, '\0');
  for (std::size_t place = 0; place < body; place += BLOCK) {
    const Words words = WordsAt(source, place);
    for (std::size_t i = 0; i < 4; ++i) {
      PutWord(plain, place + 4 * i, std::rotr(words[i], TURN) ^ keys[i] ^ before[i]);
    }
    before = words;
  }
  // The filling zeros must go before the hash is compared, as Encrypt hashed the source without
  // them.
  plain.resize(length);
  if (FNV1::Compute(plain) != WordAt(source, source.size() - 8)) return std::nullopt;
  return plain;
}

namespace Util {

std::string PasswordBytes(std::string_view password) {
  std::string key(password.substr(0, 32));
  // 10 bytes grow to 16 and 20 bytes to 24; from 25 on the key has 32.
  key.resize(key.size() <= 16 ? 16 : key.size() <= 24 ? 24 : 32);
  return key;
}

// The parcel does not record its type, so Decrypt must be given the same one.
std::string Encrypt(std::string_view data, std::string_view password_str, CipherType type) {
  const std::string key = PasswordBytes(password_str);
  return type == CipherType::AES ? AES::Encrypt(data, key) : XorCBC::Encrypt(data, key);
}

std::optional<std::string> Decrypt(std::string_view data, std::string_view password_str, CipherType type) {
  const std::string key = PasswordBytes(password_str);
  return type == CipherType::AES ? AES::Decrypt(data, key) : XorCBC::Decrypt(data, key);
}

}  // namespace Util
}  // namespace game
