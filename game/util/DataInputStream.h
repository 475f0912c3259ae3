// Reads numbers and texts in sequence from bytes in memory, which the caller keeps alive: the headers of
// pictures.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

namespace game {

enum class SeekOrigin { BEGIN = 0, CURRENT = 1, END = 2 };

// The position may be set to anything. Reading beyond the bytes throws std::out_of_range and leaves it where
// it was.
class DataInputStream {
 public:
  enum class Endian { LITTLE = 0, BIG = 1 };

  DataInputStream(std::string_view data, Endian endian) : m_Data(data), m_Endian(endian) {}

  int offest = 0;  // of the next byte
  int Length() const { return static_cast<int>(m_Data.size()); }

  std::uint8_t ReadInt8();
  std::int16_t ReadInt16();
  std::int32_t ReadInt32();
  void Read(std::span<char> destination);
  std::string ReadNewBuffer(int length);
  std::string ReadStringUTF8(int length);

  void Seek(int offset, SeekOrigin origin);
  void Skip(int count) { Seek(count, SeekOrigin::CURRENT); }

 private:
  std::string_view Take(int count);
  std::uint32_t TakeNumber(int bytes);

  std::string_view m_Data;
  Endian m_Endian;
};

}  // namespace game
