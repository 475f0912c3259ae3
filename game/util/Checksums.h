// Checksums of downloaded files, under the names by which the game knows them.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace game {

struct Md5 {
  static std::string Compute(std::string_view bytes);  // 32 hexadecimal digits in lower case
};
using MD5 = Md5;

struct FNV1 {
  static constexpr std::uint32_t Offset = 2166136261;
  static constexpr std::uint32_t Prime = 16777619;
  static std::uint32_t Compute(std::string_view bytes);
};

struct Crc32 {
  static std::uint32_t Compute(std::string_view bytes);
};

}  // namespace game
