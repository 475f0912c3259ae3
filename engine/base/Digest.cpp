/*
 * Wraps OpenSSL and zlib for work on whole byte strings in memory, with hex, base64 and FNV-1
 * written out here. Encrypt and Decrypt share Run, which picks the cipher by kind and key length
 * and checks the sizes before OpenSSL sees a pointer. A digest that the library refuses throws,
 * since no input should cause it. Ciphers, FromBase64 and Inflate return none instead, because
 * their input may well be damaged. No state is kept between calls.
 */
#include "engine/base/Digest.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <zlib.h>

#include <algorithm>
#include <array>
#include <memory>
#include <stdexcept>

namespace engine {
namespace {

const unsigned char* Bytes(std::string_view text) {
  return reinterpret_cast<const unsigned char*>(text.data());
}
unsigned char* Bytes(std::string& text) {
  return reinterpret_cast<unsigned char*>(text.data());
}

std::string DigestOf(const EVP_MD* kind, std::string_view bytes) {
  std::string digest(EVP_MD_get_size(kind), '\0');
  if (EVP_Digest(bytes.data(), bytes.size(), Bytes(digest), nullptr, kind, nullptr) != 1) {
    throw std::runtime_error("the system refuses a digest");
  }
  return digest;
}

// The key's length chooses the AES variant: 16, 24 or 32 bytes. Null for other lengths makes Run
// return none.
const EVP_CIPHER* CipherOf(Cipher cipher, std::size_t keyLength) {
  if (cipher == Cipher::TRIPLE_DES) return keyLength == 24 ? EVP_des_ede3_cbc() : nullptr;
  return keyLength == 16   ? EVP_aes_128_cbc()
         : keyLength == 24 ? EVP_aes_192_cbc()
         : keyLength == 32 ? EVP_aes_256_cbc()
                           : nullptr;
}

std::optional<std::string> Run(bool encrypt, Cipher cipher, std::string_view key, std::string_view start,
                               std::string_view bytes, bool padding) {
  const EVP_CIPHER* kind = CipherOf(cipher, key.size());
  // OpenSSL takes key and start as bare pointers and reads as many bytes as the cipher wants, so
  // both lengths must match exactly. The start has 16 bytes for AES and 8 for triple DES.
  if (!kind || start.size() != static_cast<std::size_t>(EVP_CIPHER_get_iv_length(kind))) return std::nullopt;
  // The library counts the input in an int; this bound keeps the cast below and the sum of the two
  // output lengths within it.
  if (bytes.size() > std::size_t{1} << 30) return std::nullopt;
  const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                                EVP_CIPHER_CTX_free);
  // Padding can add up to one block. With AES, 20 bytes need room for 36: the update writes 16,
  // the final step another 16, and the result is cut to 32.
  std::string result(bytes.size() + EVP_CIPHER_get_block_size(kind), '\0');
  int body = 0, rest = 0;
  if (!context || EVP_CipherInit_ex(context.get(), kind, nullptr, Bytes(key), Bytes(start), encrypt) != 1 ||
      EVP_CIPHER_CTX_set_padding(context.get(), padding) != 1 ||
      EVP_CipherUpdate(context.get(), Bytes(result), &body, Bytes(bytes), static_cast<int>(bytes.size())) !=
          1 ||
      EVP_CipherFinal_ex(context.get(), Bytes(result) + body, &rest) != 1) {
    return std::nullopt;
  }
  result.resize(body + rest);
  return result;
}

// Maps a character to its six bits, or to -1 outside the alphabet. The sign '=' is not in it;
// FromBase64 handles that itself.
constexpr std::array<signed char, 256> SIXTY_FOUR = [] {
  std::array<signed char, 256> values{};
  values.fill(-1);
  const std::string_view letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
  for (std::size_t i = 0; i < letters.size(); ++i) {
    values[static_cast<unsigned char>(letters[i])] = static_cast<signed char>(i);
  }
  return values;
}();

}  // namespace

std::string Md5(std::string_view bytes) {
  return DigestOf(EVP_md5(), bytes);
}
std::string Sha256(std::string_view bytes) {
  return DigestOf(EVP_sha256(), bytes);
}

std::string HmacSha256(std::string_view key, std::string_view bytes) {
  std::string digest(32, '\0');
  // A null key would mean "the key of the last call".
  if (!HMAC(EVP_sha256(), key.empty() ? "" : key.data(), static_cast<int>(key.size()), Bytes(bytes),
            bytes.size(), Bytes(digest), nullptr)) {
    throw std::runtime_error("the system refuses a digest");
  }
  return digest;
}

std::uint32_t Crc32(std::string_view bytes) {
  // crc32_z takes the length as a size_t, so long input is not cut to 32 bits. An empty view may
  // hold a null pointer, which zlib would read as a request for the starting value.
  return static_cast<std::uint32_t>(crc32_z(0, bytes.empty() ? Bytes("") : Bytes(bytes), bytes.size()));
}

std::uint32_t Fnv1(std::string_view bytes) {
  std::uint32_t hash = 2166136261u;
  // The cast keeps bytes from 128 up from being extended with their sign, which would flip the
  // upper bits of the hash, too.
  for (const char byte : bytes) hash = hash * 16777619u ^ static_cast<unsigned char>(byte);
  return hash;
}

std::string ToHex(std::string_view bytes) {
  static constexpr char DIGITS[] = "0123456789abcdef";
  std::string text;
  text.reserve(bytes.size() * 2);
  for (const char c : bytes) {
    const auto byte = static_cast<unsigned char>(c);
    text += DIGITS[byte >> 4];
    text += DIGITS[byte & 15];
  }
  return text;
}

std::string ToBase64(std::string_view bytes) {
  // Four characters for each three bytes begun, and one more for the zero that EVP_EncodeBlock
  // writes at the end. Four bytes give 8 + 1, and the resize then drops the zero.
  std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
  text.resize(EVP_EncodeBlock(Bytes(text), Bytes(bytes), static_cast<int>(bytes.size())));
  return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
  std::string bytes;
  bytes.reserve(text.size() / 4 * 3);
  std::uint32_t group = 0;
  int count = 0, padding = 0;
  for (const char c : text) {
    if (c == ' ' || c == '\t' || c == '\r' || c == '\n') continue;
    const int value = c == '=' ? 0 : SIXTY_FOUR[static_cast<unsigned char>(c)];
    padding += c == '=';
    // After the first '=' only another may follow, and no more than two in the whole text, so data
    // behind the padding is refused.
    if (value < 0 || (padding > 0 && c != '=') || padding > 2) return std::nullopt;
    group = group << 6 | static_cast<std::uint32_t>(value);
    if (++count < 4) continue;
    // The group holds 24 bits, the first byte on top. "QQ==" gives 16 << 18 | 16 << 12, and with
    // two signs of padding only the top byte is taken: 65, the letter A.
    for (int i = 0; i < 3 - padding; ++i) bytes += static_cast<char>(group >> (16 - 8 * i));
    group = 0;
    count = 0;
  }
  // A last group of fewer than four signs is refused, so padding may not be left out.
  if (count != 0) return std::nullopt;
  return bytes;
}

std::optional<std::string> Encrypt(Cipher cipher, std::string_view key, std::string_view start,
                                   std::string_view bytes, bool padding) {
  return Run(true, cipher, key, start, bytes, padding);
}

std::optional<std::string> Decrypt(Cipher cipher, std::string_view key, std::string_view start,
                                   std::string_view bytes, bool padding) {
  return Run(false, cipher, key, start, bytes, padding);
}

std::optional<std::string> Inflate(std::string_view bytes, std::size_t limit) {
  z_stream stream{};
  // The negative window size tells zlib to expect bare deflate data without a header or checksum.
  if (inflateInit2(&stream, -MAX_WBITS) != Z_OK) return std::nullopt;
  const std::unique_ptr<z_stream, decltype(&inflateEnd)> ending(&stream, inflateEnd);
  std::string result;
  std::size_t done = 0;
  int status = Z_OK;
  while (status == Z_OK) {
    // zlib counts its input in 32 bits, so long data is handed over in parts. Once all is used up
    // the part is empty, and inflate reports an error when it can get no further, which ends the
    // loop for data that was cut off.
    if (stream.avail_in == 0) {
      const std::size_t part = std::min<std::size_t>(bytes.size(), std::size_t{1} << 30);
      stream.next_in = const_cast<unsigned char*>(Bytes(bytes));
      stream.avail_in = static_cast<uInt>(part);
      bytes.remove_prefix(part);
    }
    if (done == result.size()) {
      // One byte beyond the limit is enough to see that it was passed.
      if (done > limit) return std::nullopt;
      const std::size_t more = std::clamp<std::size_t>(
          done, std::max<std::size_t>(stream.avail_in * 3ull, 1024), std::size_t{1} << 26);
      result.resize(std::min(done + more, limit + 1));
    }
    stream.next_out = Bytes(result) + done;
    stream.avail_out = static_cast<uInt>(std::min<std::size_t>(result.size() - done, std::size_t{1} << 30));
    const uInt room = stream.avail_out;
    status = inflate(&stream, Z_NO_FLUSH);
    done += room - stream.avail_out;
  }
  // Only the end mark of the deflate data counts as success. The limit is tested again because the
  // stream may end exactly on the one byte beyond it.
  if (status != Z_STREAM_END || done > limit) return std::nullopt;
  result.resize(done);
  return result;
}

}  // namespace engine
