// Digests, ciphers and encodings over bytes; std::string holds the bytes.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

std::string Md5(std::string_view bytes);     // 16 bytes
std::string Sha256(std::string_view bytes);  // 32 bytes
std::string HmacSha256(std::string_view key, std::string_view bytes);
std::uint32_t Crc32(std::string_view bytes);
std::uint32_t Fnv1(std::string_view bytes);  // 32 bits, the older form: multiplies before it mixes in

std::string ToHex(std::string_view bytes);     // lower case
std::string ToBase64(std::string_view bytes);  // with padding
std::optional<std::string> FromBase64(std::string_view text);

// CBC of AES (by the key's length) and of triple DES. None when a length or the padding is wrong.
enum class Cipher { AES, TRIPLE_DES };
std::optional<std::string> Encrypt(Cipher cipher, std::string_view key, std::string_view start,
                                   std::string_view bytes, bool padding = true);
std::optional<std::string> Decrypt(Cipher cipher, std::string_view key, std::string_view start,
                                   std::string_view bytes, bool padding = true);

// Raw deflate data, as in zip archives. None when it is damaged or longer than `limit`.
std::optional<std::string> Inflate(std::string_view bytes, std::size_t limit = std::size_t{1} << 30);

}  // namespace engine
