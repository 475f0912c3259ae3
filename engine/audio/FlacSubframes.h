// One channel of one frame of a FLAC file.
#pragma once

#include <bit>
#include <cstdint>
#include <cstring>
#include <span>
#include <string_view>

namespace engine::flac {

// The highest bit first. Behind the end there are zeros.
class Bits {
 public:
  explicit Bits(std::string_view bytes) : m_Bytes(bytes) {}

  std::uint32_t Take(int count) {  // up to 32
    const auto value = static_cast<std::uint32_t>(Ahead() >> 1 >> (63 - count));
    m_At += count;
    return value;
  }
  std::int32_t TakeSigned(int count) {
    return count == 0 ? 0 : static_cast<std::int32_t>(Take(count) << (32 - count)) >> (32 - count);
  }
  // How many zeros come before the next one, which goes with them.
  std::uint32_t TakeZeros() {
    constexpr int STRIDE = 56;
    for (std::uint32_t zeros = 0; !IsOverrun(); zeros += STRIDE, m_At += STRIDE) {
      const int here = std::countl_zero(Ahead());
      if (here >= STRIDE) continue;
      m_At += here + 1;
      return zeros + here;
    }
    return 0;
  }
  bool IsOverrun() const { return m_At > m_Bytes.size() * 8; }

 private:
  std::uint64_t Ahead() const {  // at least 57 bits
    const std::size_t byte = m_At / 8;
    std::uint64_t word = 0;
    if (byte + sizeof word <= m_Bytes.size()) {
      std::memcpy(&word, m_Bytes.data() + byte, sizeof word);
    } else if (byte < m_Bytes.size()) {
      std::memcpy(&word, m_Bytes.data() + byte, m_Bytes.size() - byte);
    }
    return __builtin_bswap64(word) << m_At % 8;
  }

  std::string_view m_Bytes;
  std::size_t m_At = 0;
};

// False for one that makes no sense.
bool ReadSubframe(Bits& bits, int sampleBits, std::span<std::int32_t> samples);

}  // namespace engine::flac
