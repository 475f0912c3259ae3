// A compact form for values and lists of them, used by payloads.
//
//   a value         its bytes, the low one first
//   a list          3 bytes, the high one first, with the length of what follows | the values
//   a text          a list of UTF-16 units; an empty one reads as none
//   a list of texts 3 bytes with their number | for each: 1, 3 bytes with its UTF-16 units, UTF-8 | or 0 for
//   none
//
// Reading past the end throws std::out_of_range, and what is too long to be written std::length_error.
#pragma once

#include <array>
#include <cstdint>
#include <cstring>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/base/Date.h"

namespace game::publisher {

// (low + middle × 2^32 + high × 2^64) / 10^scale; the flags hold the scale in bits 16 to 22 and the sign
// in 31.
struct Decimal {
  std::uint32_t low = 0, middle = 0, high = 0, flags = 0;
  bool operator==(const Decimal&) const = default;
};

struct Guid {
  std::uint32_t a = 0;
  std::uint16_t b = 0, c = 0;
  std::array<std::uint8_t, 8> d{};
  bool operator==(const Guid&) const = default;
};

class ByteArrayWriter {
 public:
  void WriteBool(bool value) { m_Bytes += value ? '\1' : '\0'; }
  void WriteText(std::string_view text);
  void WriteTexts(const std::vector<std::optional<std::string>>& texts);
  void Write3BytesLength(std::size_t length);  // unchecked
  std::string ToArray() const;

 private:
  std::string m_Bytes;
};

class ByteArrayReader {
 public:
  explicit ByteArrayReader(std::string_view bytes) : m_Rest(bytes) {}
  bool ReadBool() { return Take(1)[0] != '\0'; }
  std::string ReadText();
  std::vector<std::optional<std::string>> ReadTexts();
  std::size_t Read3BytesLength();
  template <class T>
    requires std::is_arithmetic_v<T>
  T ReadPlain() {
    if constexpr (std::is_same_v<T, bool>) {
      return ReadBool();
    } else {
      T value;
      std::memcpy(&value, Take(sizeof(T)).data(), sizeof(T));
      return value;
    }
  }
  std::string_view Take(std::size_t count);

 private:
  std::string_view m_Rest;
};

struct ByteArrayExtension {
  template <class T>
    requires std::is_arithmetic_v<T>
  static std::string GetBytes(T value) {
    return std::string(reinterpret_cast<const char*>(&value), sizeof(T));
  }
  static std::string GetBytes(const Decimal& value);
  static std::string GetBytes(const engine::DateTime& value);
  static std::string GetBytes(const Guid& value);

  template <class T>
    requires std::is_arithmetic_v<T>
  static T Get(std::string_view bytes) {
    return ByteArrayReader(bytes).ReadPlain<T>();
  }
  static Decimal GetDecimal(std::string_view bytes);
  static engine::DateTime GetDateTime(std::string_view bytes);
  static Guid GetGuid(std::string_view bytes);

  template <class T>
    requires std::is_arithmetic_v<T>
  static std::string GetBytes(const std::vector<T>& values) {
    std::string bytes = Header(values.size() * sizeof(T));
    for (const T value : values) bytes += GetBytes(value);
    return bytes;
  }
  static std::string GetBytes(const std::vector<Decimal>& values);
  template <class T>
    requires std::is_arithmetic_v<T>
  static std::vector<T> GetArray(std::string_view bytes) {
    const std::string_view content = Content(bytes);
    ByteArrayReader reader(content);
    std::vector<T> values(content.size() / sizeof(T));
    for (std::size_t i = 0; i < values.size(); ++i) values[i] = reader.ReadPlain<T>();
    return values;
  }
  static std::vector<Decimal> GetDemicals(std::string_view bytes);

  static std::string GetBytes(std::string_view text);
  static std::string GetBytes(const char* text) { return GetBytes(std::string_view(text)); }
  static std::optional<std::string> GetString(std::string_view bytes);
  static std::string GetBytes(const std::vector<std::optional<std::string>>& texts);
  static std::vector<std::optional<std::string>> GetStrings(std::string_view bytes);

  // Both give the offset behind the three bytes.
  static std::size_t Write3BytesBigEndian(std::string& bytes, std::size_t offset, std::int64_t number);
  static std::size_t Read3BytesBigEndian(std::string_view bytes, std::size_t offset, int& number);

 private:
  static std::string Header(std::size_t length);
  static std::string_view Content(std::string_view bytes);  // of a list
};

}  // namespace game::publisher
