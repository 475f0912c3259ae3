/*
 * Turns values and lists into bytes and back. Lists of texts go through ByteArrayWriter and
 * ByteArrayReader, which work from front to back, so reading must follow the order of writing
 * exactly. The other values are broken into plain numbers and handed to the general GetBytes, Get
 * and GetArray. Lengths take three bytes, highest first, and a reader that runs out of bytes
 * throws instead of giving a shortened value.
 */
#include "game/publisher/ByteArrays.h"

#include <stdexcept>

namespace game::publisher {
namespace {

constexpr std::size_t MOST_BYTES = 16'776'960;  // of a list of texts
// The first number too large for three bytes; the largest that fits is 16777215.
constexpr std::int64_t NUMBER_END = 1 << 24;
// The kind of a date lies in the two bits from here up, its ticks in the 62 below.
constexpr int KIND_BIT = 62;

// 70000, or 0x011170, becomes the bytes 01 11 70. Higher bits are dropped without a word, so the
// range has to be watched elsewhere.
void Put3Bytes(char* place, std::size_t number) {
  place[0] = static_cast<char>(number >> 16);
  place[1] = static_cast<char>(number >> 8);
  place[2] = static_cast<char>(number);
}

std::size_t From3Bytes(std::string_view bytes) {
  std::size_t number = 0;
  // The cast matters where char is signed: a byte of 0x80 or more would turn negative and fill the
  // upper bits.
  for (const char byte : bytes) number = number << 8 | static_cast<std::uint8_t>(byte);
  return number;
}

}  // namespace

// --- Writer and reader ---

void ByteArrayWriter::Write3BytesLength(std::size_t length) {
  char bytes[3];
  Put3Bytes(bytes, length);
  m_Bytes.append(bytes, sizeof bytes);
}

void ByteArrayWriter::WriteText(std::string_view text) {
  // The length counts UTF-16 units, not bytes, so it cannot be used to skip a text. ReadText has
  // to decode its way to the end.
  Write3BytesLength(UnitCount(text));
  m_Bytes += text;
}

void ByteArrayWriter::WriteTexts(const std::vector<std::optional<std::string>>& texts) {
  Write3BytesLength(texts.size());
  for (const std::optional<std::string>& text : texts) {
    // The mark in front keeps a missing text apart from an empty one, which has a mark and a
    // length of 0.
    WriteBool(text.has_value());
    if (text) WriteText(*text);
  }
}

std::string ByteArrayWriter::ToArray() const {
  // Checked only here, not while writing. An array of exactly MOST_BYTES still passes.
  if (m_Bytes.size() > MOST_BYTES) throw std::length_error("ByteArrayWriter");
  return m_Bytes;
}

std::string_view ByteArrayReader::Take(std::size_t count) {
  // Needed because substr would quietly give fewer bytes. On a throw nothing has been consumed.
  // The view returned points into the reader's source and lasts no longer than that.
  if (count > m_Rest.size()) throw std::out_of_range("the bytes end too early");
  const std::string_view taken = m_Rest.substr(0, count);
  m_Rest.remove_prefix(count);
  return taken;
}

std::size_t ByteArrayReader::Read3BytesLength() {
  return From3Bytes(Take(3));
}

std::string ByteArrayReader::ReadText() {
  const std::size_t units = Read3BytesLength();
  std::string text;
  for (std::size_t read = 0; read < units;) {
    if (m_Rest.empty()) throw std::out_of_range("the text ends too early");
    const char32_t character = TakeCharacter(m_Rest);
    AppendCharacter(text, character);
    // A character above 0xFFFF takes two UTF-16 units, so it counts double. A length of 3 can mean
    // one such character and one ordinary one.
    read += character > 0xFFFF ? 2 : 1;
  }
  return text;
}

std::vector<std::optional<std::string>> ByteArrayReader::ReadTexts() {
  std::vector<std::optional<std::string>> texts;
  // The count is read once, at the start of the loop. A count larger than what follows ends in the
  // exception of the reader.
  for (std::size_t left = Read3BytesLength(); left > 0; --left) {
    texts.push_back(ReadBool() ? std::optional(ReadText()) : std::nullopt);
  }
  return texts;
}

// --- Values ---

std::string ByteArrayExtension::GetBytes(const Decimal& value) {
  // Low, middle, high, flags: GetDecimal relies on this order.
  return GetBytes(std::vector{value.low, value.middle, value.high, value.flags});
}

Decimal ByteArrayExtension::GetDecimal(std::string_view bytes) {
  const std::vector<std::uint32_t> parts = GetArray<std::uint32_t>(bytes);
  if (parts.size() != 4) throw std::out_of_range("a decimal has four parts");
  return {parts[0], parts[1], parts[2], parts[3]};
}

std::string ByteArrayExtension::GetBytes(const DateTime& value) {
  // The ticks must be neither negative nor reach bit 62, or they would run into the kind.
  return GetBytes(static_cast<std::uint64_t>(value.Ticks()) | static_cast<std::uint64_t>(value.Kind())
                                                                  << KIND_BIT);
}

DateTime ByteArrayExtension::GetDateTime(std::string_view bytes) {
  const auto binary = Get<std::uint64_t>(bytes);
  const auto ticks = static_cast<std::int64_t>(binary & ((std::uint64_t{1} << KIND_BIT) - 1));
  // Two bits can also hold 3, which is read as 2.
  return DateTime::FromTicks(ticks, static_cast<DateKind>(std::min<std::uint64_t>(binary >> KIND_BIT, 2)));
}

std::string ByteArrayExtension::GetBytes(const Guid& value) {
  // GetGuid reads the parts back in this order and with these widths, so both must change
  // together.
  return GetBytes(value.a) + GetBytes(value.b) + GetBytes(value.c) +
         std::string(reinterpret_cast<const char*>(value.d.data()), value.d.size());
}

Guid ByteArrayExtension::GetGuid(std::string_view bytes) {
  ByteArrayReader reader(bytes);
  Guid guid;
  guid.a = reader.ReadPlain<std::uint32_t>();
  guid.b = reader.ReadPlain<std::uint16_t>();
  guid.c = reader.ReadPlain<std::uint16_t>();
  // Take throws if too few bytes are left, before anything is copied.
  std::memcpy(guid.d.data(), reader.Take(guid.d.size()).data(), guid.d.size());
  return guid;
}

// --- Lists ---

std::string ByteArrayExtension::Header(std::size_t length) {
  std::string bytes(3, '\0');
  // Goes through the checked function, so a length of 16777216 or more throws instead of being
  // cut.
  Write3BytesBigEndian(bytes, 0, static_cast<std::int64_t>(length));
  return bytes;
}

std::string_view ByteArrayExtension::Content(std::string_view bytes) {
  ByteArrayReader reader(bytes);
  // Bytes behind the announced length are ignored; too few of them throw.
  return reader.Take(reader.Read3BytesLength());
}

// Inside a list the parts of a decimal stand in another order than alone.
std::string ByteArrayExtension::GetBytes(const std::vector<Decimal>& values) {
  std::vector<std::uint32_t> parts;
  for (const Decimal& value : values) {
    // Flags, high, low, middle. GetDemicals undoes just this order, taking low from the third
    // place and middle from the fourth.
    parts.insert(parts.end(), {value.flags, value.high, value.low, value.middle});
  }
  return GetBytes(parts);
}

std::vector<Decimal> ByteArrayExtension::GetDemicals(std::string_view bytes) {
  const std::vector<std::uint32_t> parts = GetArray<std::uint32_t>(bytes);
  std::vector<Decimal> values;
  // One to three parts left over at the end are dropped: ten parts give two decimals.
  for (std::size_t i = 0; i + 4 <= parts.size(); i += 4) {
    values.push_back({parts[i + 2], parts[i + 3], parts[i + 1], parts[i]});
  }
  return values;
}

std::string ByteArrayExtension::GetBytes(std::string_view text) {
  const std::u16string units = ToUnits(text);
  return GetBytes(std::vector<char16_t>(units.begin(), units.end()));
}

std::optional<std::string> ByteArrayExtension::GetString(std::string_view bytes) {
  const std::vector<char16_t> units = GetArray<char16_t>(bytes);
  // There is no mark for a missing text here, so an empty one comes back as none. GetStrings does
  // tell them apart.
  if (units.empty()) return std::nullopt;
  return FromUnits({units.data(), units.size()});
}

std::string ByteArrayExtension::GetBytes(const std::vector<std::optional<std::string>>& texts) {
  ByteArrayWriter writer;
  writer.WriteTexts(texts);
  return writer.ToArray();
}

std::vector<std::optional<std::string>> ByteArrayExtension::GetStrings(std::string_view bytes) {
  return ByteArrayReader(bytes).ReadTexts();
}

std::size_t ByteArrayExtension::Write3BytesBigEndian(std::string& bytes, std::size_t offset,
                                                     std::int64_t number) {
  // Has to come before Put3Bytes, which would drop the upper bits.
  if (number < 0 || number >= NUMBER_END) throw std::length_error(Format("number {0} is overflow.", number));
  // The bytes are overwritten in place and never grow: with five of them an offset of 2 fits and 3
  // does not.
  if (offset + 3 > bytes.size()) throw std::out_of_range("three bytes do not fit there");
  Put3Bytes(bytes.data() + offset, static_cast<std::size_t>(number));
  return offset + 3;
}

std::size_t ByteArrayExtension::Read3BytesBigEndian(std::string_view bytes, std::size_t offset, int& number) {
  if (offset + 3 > bytes.size()) throw std::out_of_range("three bytes are missing there");
  number = static_cast<int>(From3Bytes(bytes.substr(offset, 3)));
  // The place behind the number, so that the next read can go on from there.
  return offset + 3;
}

}  // namespace game::publisher
