/*
 * Formats numbers, cuts and rejoins texts, and converts between UTF-8, UTF-16 bytes, backslash
 * escapes and URL form. Nothing is kept between calls. Results go out as new strings, except in
 * setInsert and StringChengeMeta, which change their first argument. The two decoders,
 * UnicodeDecode and UrlDecode, walk a view from the front and share TakeDigits, which moves that
 * view only on success.
 */
#include "game/util/Texts.h"

#include "engine/base/Digest.h"
#include "engine/device/Device.h"
#include "engine/net/Http.h"
#include "game/util/Util.h"

namespace game::Util {
namespace {

constexpr std::int64_t MEBIBYTE = 1 << 20;

std::string SizeIn(std::int64_t unit, std::int64_t bytes) {
  bytes = std::max<std::int64_t>(bytes, 0);
  // The remainder is scaled to hundredths and cut, not rounded: 1572864 bytes in mebibytes leave
  // 524288, and 524288 * 1000 / 10485760 is 50, so "1.50".
  return Format("{0}.{1:00}", bytes / unit, bytes % unit * 1000 / (unit * 10));
}

bool IsDigit(char c) {
  return c >= '0' && c <= '9';
}

// So many digits of a base off the front of `text`, at least `least`.
std::optional<int> TakeDigits(std::string_view& text, int base, std::size_t least, std::size_t most) {
  int value = 0;
  std::size_t count = 0;
  for (; count < most && count < text.size(); ++count) {
    const char c = text[count];
    const int digit = IsDigit(c)             ? c - '0'
                      : c >= 'a' && c <= 'f' ? c - 'a' + 10
                      : c >= 'A' && c <= 'F' ? c - 'A' + 10
                                             : 99;
    // The 99 given to a character that is no digit is above every base used here, so it ends the
    // run just as an 8 does in base 8.
    if (digit >= base) break;
    value = value * base + digit;
  }
  // `text` is still untouched here, so a caller can go on as if nothing had been tried.
  if (count < least) return std::nullopt;
  text.remove_prefix(count);
  return value;
}

// Two halves of a pair come as two escapes.
std::optional<char32_t> TakeUnits(std::string_view& text) {
  const std::optional<int> high = TakeDigits(text, 16, 4, 4);
  // Anything but the first half of a pair is complete by itself, and so is a first half with no
  // second escape behind it.
  if (!high || *high < 0xD800 || *high > 0xDBFF || !text.starts_with("\\u")) return high;
  // Reads ahead on a copy. If the next escape is no second half, `text` still begins with it and
  // it is decoded on its own.
  std::string_view rest = text.substr(2);
  const std::optional<int> low = TakeDigits(rest, 16, 4, 4);
  if (!low || *low < 0xDC00 || *low > 0xDFFF) return high;
  text = rest;
  return 0x10000 + ((*high & 0x3FF) << 10) + (*low & 0x3FF);
}

// What follows a backslash.
std::optional<char32_t> TakeEscape(std::string_view& text) {
  // `text` must not be empty; UnicodeDecode checks that before the call.
  const char c = text[0];
  // The octal digits start with c itself, so this comes before c is taken off. Three digits can
  // exceed a byte: 777 is 511, and & 255 leaves 255.
  if (c >= '0' && c <= '7') return *TakeDigits(text, 8, 1, 3) & 255;
  text.remove_prefix(1);
  // The two lists match by position, so a new name needs its meaning at the same place.
  static constexpr std::string_view NAMES = "abtnvfre", MEANINGS = "\a\b\t\n\v\f\r\x1B";
  if (const std::size_t place = NAMES.find(c); place != std::string_view::npos) return MEANINGS[place];
  if (c == 'u') return TakeUnits(text);
  if (c == 'x') return TakeDigits(text, 16, 2, 2);
  const bool letter = !text.empty() && std::isalpha(static_cast<unsigned char>(text[0]));
  if (c == 'c' && letter) {
    // The low five bits make upper and lower case equal: both A and a give 1.
    const char32_t control = text[0] & 31;
    text.remove_prefix(1);
    return control;
  }
  // Letters, digits and "_" that got this far have no meaning as escapes, including a "c" without
  // a letter behind it. Other signs stand for themselves.
  if (std::isalnum(static_cast<unsigned char>(c)) || c == '_') return std::nullopt;
  return static_cast<unsigned char>(c);
}

}  // namespace

std::string CommaString(std::int64_t number) {
  return Format("{0:#,0}", number);
}
std::string CammaText(std::int64_t number) {
  return CommaString(number);
}

int DigitNumber(std::int64_t number) {
  // Starts at 1 so that 0 counts as one digit; 1234 is divided three times and gives 4.
  int digits = 1;
  for (; number >= 10; number /= 10) ++digits;
  return digits;
}

std::string Padding(std::int64_t value, int place) {
  const std::string text = std::to_string(value);
  const int missing = std::max(place - static_cast<int>(text.size()), 0);
  return std::string(missing, '0') + text;
}

std::string HanToZenNum(std::string_view text) {
  std::string wide;
  for (const char c : text) {
    if (IsDigit(c)) {
      // The full-width digits follow each other as the ASCII ones do, so the distance from '0'
      // carries over. Bytes of longer characters never pass IsDigit and are copied as they are.
      AppendCharacter(wide, U'０' + (c - '0'));
    } else {
      wide += c;
    }
  }
  return wide;
}
std::string HanToZenNum(int number) {
  return HanToZenNum(std::to_string(number));
}
std::string HanToZenNumUnder10(int number) {
  return number <= 9 ? HanToZenNum(number) : std::to_string(number);
}

std::string UTF8circleNum(int num) {
  std::string text;
  if (num >= 1 && num <= 20) AppendCharacter(text, U'①' + (num - 1));
  return text;
}

std::string DownloadSizeString(std::int64_t bytes) {
  return SizeIn(MEBIBYTE, bytes);
}
std::string DownloadGigaSizeString(std::int64_t bytes) {
  return SizeIn(MEBIBYTE * 1024, bytes);
}

std::vector<std::string> StringSplitLength(std::string_view str, int separate_length, int max_line) {
  // Begins with one empty piece, so an empty text gives one piece and not none.
  std::vector<std::string> pieces(1);
  for (int units = 0; !str.empty();) {
    const char32_t character = TakeCharacter(str);
    const int width = character >= 0x10000 ? 2 : 1;
    // With units at 0 the character is taken whatever its width, so a pair still finds a place
    // when separate_length is 1. "abcde" by 2 becomes "ab", "cd", "e"; with max_line 2 the "e" is
    // dropped.
    if (units > 0 && units + width > separate_length) {
      if (max_line >= 1 && static_cast<int>(pieces.size()) >= max_line) break;
      pieces.emplace_back();
      units = 0;
    }
    AppendCharacter(pieces.back(), character);
    units += width;
  }
  return pieces;
}

std::string ImplodeString(const std::vector<std::string>& texts, std::string_view insert) {
  return Join(texts, insert);
}

std::vector<std::string> StringSplitWard(std::string_view str, std::string_view ward) {
  std::vector<std::string> pieces = Split(str, ward);
  std::erase(pieces, "");
  return pieces;
}

std::vector<int> StringSplitNumber(std::string_view str, std::string_view ward) {
  std::vector<int> numbers;
  // Empty pieces are gone before parsing, so "1,,2" gives two numbers and a number's index need
  // not be its field's.
  for (const std::string& piece : StringSplitWard(str, ward)) numbers.push_back(ParseInt(piece));
  return numbers;
}

void setInsert(std::string& str1, std::string_view str2) {
  const std::size_t place = str1.find('@');
  if (place != std::string::npos) str1.insert(place, str2);
}

void StringChengeMeta(std::string& str1, std::string_view str2, std::string_view meta_str) {
  std::string changed;
  // The text is cut before anything is replaced, so a meta_str that only arises where two pieces
  // meet stays as it is.
  for (std::string& piece : StringSplitWard(str1, "n@"))
    changed += ReplaceAll(std::move(piece), meta_str, str2);
  str1 = std::move(changed);
}

std::string RemoveFileExtension(std::string_view text) {
  // Without a dot rfind gives npos, and substr then keeps the whole text.
  return std::string(text.substr(0, text.rfind('.')));
}

std::string AllNumberOfText(std::string_view text) {
  std::string digits;
  std::copy_if(text.begin(), text.end(), std::back_inserter(digits), IsDigit);
  return digits;
}

std::string NoBreakSpace(std::string_view text) {
  return ReplaceAll(std::string(text), " ", "\u00A0");
}

std::string ParseNumberTag(std::string_view text, std::string_view start_tag, std::string_view end_tag) {
  std::string result;
  // With both tags empty, nothing would be taken off `text` and the loop would not end.
  // "a<n>1234</n>b" becomes "a1,234b"; a start tag without an end tag stays in the text.
  while (!start_tag.empty() && !end_tag.empty()) {
    const std::size_t start = text.find(start_tag);
    if (start == std::string_view::npos) break;
    const std::size_t number = start + start_tag.size();
    const std::size_t end = text.find(end_tag, number);
    if (end == std::string_view::npos) break;
    result += text.substr(0, start);
    result += CommaString(ParseLong(text.substr(number, end - number)));
    text.remove_prefix(end + end_tag.size());
  }
  return result += text;
}

std::string SetRichTextColor(std::string_view str, std::string_view color) {
  return Format("<color=#{0}>{1}</color>", color, str);
}
std::string SetRichTextColor(std::string_view str, const Color& color) {
  return SetRichTextColorFloat(str, color.r, color.g, color.b, color.a);
}
std::string SetRichTextColorInt(std::string_view str, int r, int g, int b, int a) {
  return Format("<color=#{0,0:x2}{1,0:x2}{2,0:x2}{3,0:x2}>{4}</color>", r, g, b, a, str);
}
std::string SetRichTextColorFloat(std::string_view str, float r, float g, float b, float a) {
  // Fractions are cut: 0.5 * 255 is 127.5 and becomes 127, written as 7f.
  return SetRichTextColorInt(str, FloorToInt(r * 255), FloorToInt(g * 255), FloorToInt(b * 255),
                             FloorToInt(a * 255));
}
std::string PlainName(std::string name) {
  // Each mark is swapped for its full-width twin, so the name still reads the same.
  constexpr std::pair<const char*, const char*> MARKS[] = {
      {"<", "＜"}, {">", "＞"}, {"[", "［"}, {"]", "］"}, {"|", "｜"}};
  for (const auto& [mark, sign] : MARKS) name = ReplaceAll(std::move(name), mark, sign);
  return name;
}

std::string BytesToUTF8(std::string_view bytes) {
  return CleanText(bytes);
}
std::string UTF8ToBytes(std::string_view text) {
  return std::string(text);
}

std::string UnicodeToBytes(std::string_view text) {
  std::string bytes;
  for (const char16_t unit : ToUnits(text)) {
    bytes += static_cast<char>(unit & 255);
    bytes += static_cast<char>(unit >> 8);
  }
  return bytes;
}

std::string BytesToUnicode(std::string_view bytes) {
  std::u16string units;
  // i + 1 < size drops a single byte left at the end. The casts to unsigned char below keep bytes
  // from 0x80 up from turning negative and filling the high half.
  for (std::size_t i = 0; i + 1 < bytes.size(); i += 2) {
    units += static_cast<char16_t>(static_cast<unsigned char>(bytes[i]) |
                                   static_cast<unsigned char>(bytes[i + 1]) << 8);
  }
  return FromUnits(units);
}

std::optional<std::string> UnicodeDecode(std::string_view text) {
  std::string decoded;
  decoded.reserve(text.size());
  while (true) {
    const std::size_t place = text.find('\\');
    decoded += text.substr(0, place);
    // A single backslash at the very end is left out, and the text before it is still returned.
    if (place == std::string_view::npos || place + 1 == text.size()) return decoded;
    text.remove_prefix(place + 1);
    // The sign itself, however many bytes it has, follows with the next stretch of plain text.
    if (static_cast<unsigned char>(text[0]) >= 0x80) continue;
    const std::optional<char32_t> character = TakeEscape(text);
    if (!character) return std::nullopt;
    AppendCharacter(decoded, *character);
  }
}

std::string UrlEncode(std::string_view text) {
  return http::Escape(text);
}

std::string UrlDecode(std::string_view text) {
  std::string plain;
  while (!text.empty()) {
    const char c = text[0];
    text.remove_prefix(1);
    // A "%" without two hex digits behind it stays a plain "%", and what follows is read as usual.
    const std::optional<int> byte = c == '%' ? TakeDigits(text, 16, 2, 2) : std::nullopt;
    plain += byte ? static_cast<char>(*byte) : c == '+' ? ' ' : c;
  }
  // Cleaned only at the end, since one character may be spread over several escapes: あ is
  // %E3%81%82.
  return CleanText(plain);
}

std::string GetMD5HashString(std::string_view text) {
  return UpperAscii(ToHex(Md5(text)));
}

void CopyString(const std::string& str) {
  device::SetClipboard(str);
}
std::string PasteString() {
  return device::Clipboard();
}

}  // namespace game::Util
