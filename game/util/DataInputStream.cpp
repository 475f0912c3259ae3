/*
 * Reads numbers, raw bytes and text from m_Data through one shared position, offest. Every read
 * goes through Take, which checks the range before it moves, so a failed read throws and leaves
 * the position unchanged.
 */
#include "game/util/DataInputStream.h"

#include <stdexcept>

#include "game/util/Texts.h"
#include "game/util/Util.h"

namespace game {

std::string_view DataInputStream::Take(int count) {
  // Adds in 64 bits, as the sum of two large ints would overflow.
  if (offest < 0 || count < 0 || std::int64_t{offest} + count > Length()) {
    throw std::out_of_range(Format("{0} / {1} / {2}", offest, count, Length()));
  }
  const std::string_view bytes = m_Data.substr(offest, count);
  offest += count;
  return bytes;
}

std::uint32_t DataInputStream::TakeNumber(int bytes) {
  std::uint32_t number = 0;
  // Big-endian starts with the highest shift: the bytes 12 34 give 0x1234, little-endian 0x3412.
  int shift = m_Endian == Endian::BIG ? 8 * (bytes - 1) : 0;
  for (const char byte : Take(bytes)) {
    number |= static_cast<std::uint32_t>(static_cast<unsigned char>(byte)) << shift;
    shift += m_Endian == Endian::BIG ? -8 : 8;
  }
  return number;
}

std::uint8_t DataInputStream::ReadInt8() {
  return static_cast<std::uint8_t>(TakeNumber(1));
}
std::int16_t DataInputStream::ReadInt16() {
  return static_cast<std::int16_t>(TakeNumber(2));
}
std::int32_t DataInputStream::ReadInt32() {
  return static_cast<std::int32_t>(TakeNumber(4));
}

void DataInputStream::Read(std::span<char> destination) {
  const std::string bytes = ReadNewBuffer(ClampToInt(static_cast<std::int64_t>(destination.size())));
  std::copy(bytes.begin(), bytes.end(), destination.begin());
}

std::string DataInputStream::ReadNewBuffer(int length) {
  try {
    return std::string(Take(length));
  } catch (const std::out_of_range& failure) {
    Util::Err(std::string_view(failure.what()));
    throw;
  }
}

std::string DataInputStream::ReadStringUTF8(int length) {
  return Util::BytesToUTF8(ReadNewBuffer(length));
}

void DataInputStream::Seek(int offset, SeekOrigin origin) {
  const std::int64_t start = origin == SeekOrigin::BEGIN ? 0 : origin == SeekOrigin::END ? Length() : offest;
  // The range is not checked here; a position outside the data makes the next Take throw. With
  // END, an offset of -4 leaves four bytes to read.
  offest = ClampToInt(start + offset);
}

}  // namespace game
