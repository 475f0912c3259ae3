// Two ciphers that turn bytes and a key into a parcel of their own and back. Keys have 16, 24 or 32 bytes;
// wrong arguments throw std::invalid_argument, and a parcel that does not open gives none.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace game {

//   the start vector, enciphered as one block (16) | the bytes in AES-CBC, padded
struct AES {
  static std::string Encrypt(std::string_view source, std::string_view key);
  static std::optional<std::string> Decrypt(std::string_view source, std::string_view key);
};

// Light and quick, no protection against an attacker.
//   the blocks (16 each) | start vector (16) | version (4) | FNV-1 of the plain bytes (4) | their length (4)
struct XorCBC {
  static constexpr unsigned Version = 1;
  static std::string Encrypt(std::string_view source, std::string_view key);
  static std::optional<std::string> Decrypt(std::string_view source, std::string_view key);
};

namespace Util {

enum class CipherType { AES = 0, XorCBC = 1 };

std::string PasswordBytes(std::string_view password);  // filled up with zeros, or cut, to a key's length
std::string Encrypt(std::string_view data, std::string_view password_str, CipherType type);
std::optional<std::string> Decrypt(std::string_view data, std::string_view password_str, CipherType type);

}  // namespace Util
}  // namespace game
