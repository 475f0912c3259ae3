// Looks for a sign in eight bytes of text at a time: replies and tables have millions of them.
#pragma once

#include <bit>
#include <cstdint>
#include <cstring>
#include <string_view>

namespace game::detail {

static_assert(std::endian::native == std::endian::little);

// Filled up with zeros behind the end of the text.
inline std::uint64_t EightBytes(std::string_view text, std::size_t place) {
  std::uint64_t bytes = 0;
  if (place + sizeof bytes <= text.size()) {
    std::memcpy(&bytes, text.data() + place, sizeof bytes);
  } else if (place < text.size()) {
    std::memcpy(&bytes, text.data() + place, text.size() - place);
  }
  return bytes;
}

// The high bit of each byte that equals `sign`.
inline std::uint64_t MarkSign(std::uint64_t eight, char sign) {
  constexpr std::uint64_t LOW_BITS = 0x7F7F7F7F7F7F7F7F;
  const std::uint64_t different = eight ^ (0x0101010101010101 * static_cast<unsigned char>(sign));
  return ~(((different & LOW_BITS) + LOW_BITS) | different | LOW_BITS);
}

// The place of the first marked byte.
inline int FirstMark(std::uint64_t marks) {
  return std::countr_zero(marks) / 8;
}

}  // namespace game::detail
