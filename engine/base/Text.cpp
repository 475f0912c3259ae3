/*
 * Reads, writes and edits UTF-8 text held in plain byte strings. TakeCharacter decodes one code
 * point at a time and AppendCharacter encodes one; the conversions, counts and cleaning are loops
 * over these two. Damaged input raises no error: each bad byte is read as U+FFFD and decoding goes
 * on at the next byte. Unit counts and positions are in UTF-16 units, while trimming, splitting,
 * joining and replacing work on bytes. Letter case is handled for ASCII only.
 */
#include "engine/base/Text.h"

#include <algorithm>
#include <cstdint>
#include <cstring>

namespace engine {
namespace {

constexpr char32_t DAMAGED = 0xFFFD;

bool IsHighHalf(char16_t unit) {
  return unit >= 0xD800 && unit < 0xDC00;
}
bool IsLowHalf(char16_t unit) {
  return unit >= 0xDC00 && unit < 0xE000;
}

char LowerOf(char c) {
  return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c;
}
char UpperOf(char c) {
  return c >= 'a' && c <= 'z' ? static_cast<char>(c - 32) : c;
}

template <class Change>
std::string ChangeEach(std::string_view text, Change change) {
  std::string result(text);
  for (char& c : result) c = change(c);
  return result;
}

// The length of the blank at the front of `text`, 0 if there is none.
std::size_t BlankAtFront(std::string_view text) {
  if (text.empty()) return 0;
  if (text[0] == ' ' || text[0] == '\t' || text[0] == '\n' || text[0] == '\r') return 1;
  return text.starts_with("\u3000") ? 3 : 0;
}

// The last byte is tested alone, so the three-byte blank needs its own test here.
std::size_t BlankAtBack(std::string_view text) {
  if (text.empty()) return 0;
  return text.ends_with("\u3000") ? 3 : BlankAtFront(text.substr(text.size() - 1));
}

}  // namespace

// Takes at least one byte from text that is not empty, so loops over it end. Empty text gives 0,
// as a zero byte does; callers test for empty first. The bytes E2 82 41 give damage twice, then
// 'A'.
char32_t TakeCharacter(std::string_view& text) {
  if (text.empty()) return 0;
  const auto byte = [&](std::size_t i) { return static_cast<unsigned char>(text[i]); };
  const unsigned char first = byte(0);
  if (first < 0x80) {
    text.remove_prefix(1);
    return first;
  }
  const std::size_t length = first >= 0xF0 ? 4 : first >= 0xE0 ? 3 : 2;
  static constexpr char32_t LOWEST[] = {0, 0, 0x80, 0x800, 0x10000};
  // The mask keeps the payload of the lead byte: E2 82 AC starts with 2, then becomes 0x82 and
  // 0x20AC.
  char32_t character = first & (0x7F >> length);
  // C0 and C1 could only begin overlong forms, F5 and above only values past 0x10FFFF. The size
  // test keeps the loop from reading past the end.
  bool sound = first >= 0xC2 && first < 0xF5 && text.size() >= length;
  for (std::size_t i = 1; sound && i < length; ++i) {
    sound = (byte(i) & 0xC0) == 0x80;
    character = character << 6 | (byte(i) & 0x3F);
  }
  // Refuses forms longer than needed, such as E0 80 80, and encoded surrogates.
  sound = sound && character >= LOWEST[length] && character <= 0x10FFFF &&
          (character < 0xD800 || character > 0xDFFF);
  text.remove_prefix(sound ? length : 1);
  return sound ? character : DAMAGED;
}

void AppendCharacter(std::string& text, char32_t character) {
  if (character < 0x80) {
    text += static_cast<char>(character);
    return;
  }
  if (character > 0x10FFFF || (character >= 0xD800 && character <= 0xDFFF)) character = DAMAGED;
  const int follow = character < 0x800 ? 1 : character < 0x10000 ? 2 : 3;
  static constexpr int LEADS[] = {0, 0xC0, 0xE0, 0xF0};
  // For 0x20AC two bytes follow: the lead is E0 | 2, then come 82 and AC.
  text += static_cast<char>(LEADS[follow] | character >> (6 * follow));
  for (int i = follow - 1; i >= 0; --i) text += static_cast<char>(0x80 | (character >> (6 * i) & 0x3F));
}

// Counts the bytes before the first damaged one; the full size means there is none.
std::size_t SoundLength(std::string_view text) {
  std::string_view rest = text;
  while (!rest.empty()) {
    // Tables and replies of megabytes pass through here.
    if (std::uint64_t eight; rest.size() >= sizeof eight) {
      std::memcpy(&eight, rest.data(), sizeof eight);
      // No top bit set means eight ASCII bytes, whatever the byte order.
      if ((eight & 0x8080808080808080) == 0) {
        rest.remove_prefix(sizeof eight);
        continue;
      }
    }
    const std::size_t left = rest.size();
    // The sign for damage is three bytes long when it is meant.
    if (TakeCharacter(rest) == DAMAGED && left - rest.size() == 1) return text.size() - left;
  }
  return text.size();
}

std::string CleanText(std::string_view text) {
  std::string result;
  result.reserve(text.size());
  while (true) {
    const std::size_t sound = SoundLength(text);
    result += text.substr(0, sound);
    if (sound == text.size()) return result;
    AppendCharacter(result, DAMAGED);
    // Skips just the one damaged byte, in step with TakeCharacter.
    text.remove_prefix(sound + 1);
  }
}

std::size_t UnitCount(std::string_view text) {
  std::size_t count = 0;
  while (!text.empty()) count += TakeCharacter(text) >= 0x10000 ? 2 : 1;
  return count;
}

std::string UnitSubstring(std::string_view text, std::size_t start, std::size_t count) {
  // Keeps start + count from wrapping round when count is npos.
  const std::size_t end = count > std::string::npos - start ? std::string::npos : start + count;
  std::string result;
  for (std::size_t place = 0; !text.empty() && place < end;) {
    const char32_t character = TakeCharacter(text);
    const std::size_t next = place + (character >= 0x10000 ? 2 : 1);
    // A pair cut by either edge is left out whole: two units from the start of "a", U+1F600, "b"
    // give only "a".
    if (place >= start && next <= end) AppendCharacter(result, character);
    place = next;
  }
  return result;
}

std::u16string ToUnits(std::string_view text) {
  std::u16string units;
  // Enough for any input, since no character has more units than bytes.
  units.reserve(text.size());
  while (!text.empty()) {
    const char32_t character = TakeCharacter(text);
    if (character < 0x10000) {
      units += static_cast<char16_t>(character);
    } else {
      // 0xD7C0 is 0xD800 less 0x10000 >> 10, so 0x1F600 gives D83D and DE00.
      units += static_cast<char16_t>(0xD7C0 + (character >> 10));
      units += static_cast<char16_t>(0xDC00 | (character & 0x3FF));
    }
  }
  return units;
}

std::string FromUnits(std::u16string_view units) {
  std::string text;
  text.reserve(units.size());
  for (std::size_t i = 0; i < units.size(); ++i) {
    char32_t character = units[i];
    // A half without its partner falls through to AppendCharacter, which writes the damage sign.
    if (IsHighHalf(units[i]) && i + 1 < units.size() && IsLowHalf(units[i + 1])) {
      character = 0x10000 + ((units[i] & 0x3FFu) << 10) + (units[i + 1] & 0x3FFu);
      ++i;
    }
    AppendCharacter(text, character);
  }
  return text;
}

std::string_view TrimBlanks(std::string_view text) {
  while (const std::size_t blank = BlankAtFront(text)) text.remove_prefix(blank);
  while (const std::size_t blank = BlankAtBack(text)) text.remove_suffix(blank);
  return text;
}

// Gives at least one piece, even for empty text. "a,,b" gives "a", "" and "b"; an empty separator
// leaves the text whole.
std::vector<std::string> Split(std::string_view text, std::string_view separator) {
  std::vector<std::string> pieces;
  while (!separator.empty()) {
    const std::size_t place = text.find(separator);
    if (place == std::string_view::npos) break;
    pieces.emplace_back(text.substr(0, place));
    text.remove_prefix(place + separator.size());
  }
  pieces.emplace_back(text);
  return pieces;
}

std::string Join(const std::vector<std::string>& pieces, std::string_view separator) {
  std::string result;
  for (std::size_t i = 0; i < pieces.size(); ++i) {
    if (i > 0) result += separator;
    result += pieces[i];
  }
  return result;
}

std::string ReplaceAll(std::string text, std::string_view what, std::string_view with) {
  // An empty pattern would match everywhere without moving on.
  std::size_t place = what.empty() ? std::string::npos : text.find(what);
  if (place == std::string::npos) return text;
  std::string result;
  std::size_t done = 0;
  for (; place != std::string::npos; place = text.find(what, done)) {
    result.append(text, done, place - done).append(with);
    // The search goes on behind the match in the old text, so inserted text is never replaced
    // again.
    done = place + what.size();
  }
  return result.append(text, done);
}

std::string LowerAscii(std::string_view text) {
  return ChangeEach(text, LowerOf);
}
std::string UpperAscii(std::string_view text) {
  return ChangeEach(text, UpperOf);
}

// Case only breaks ties: "a" comes before "B", but "A" before "a". The result is 0 only for
// identical bytes.
int CompareText(std::string_view a, std::string_view b) {
  // Bytes of UTF-8 sort like code points.
  const std::size_t common = std::min(a.size(), b.size());
  for (std::size_t i = 0; i < common; ++i) {
    // Where char is signed, bytes from 0x80 would otherwise sort before ASCII.
    const auto left = static_cast<unsigned char>(LowerOf(a[i]));
    const auto right = static_cast<unsigned char>(LowerOf(b[i]));
    if (left != right) return left < right ? -1 : 1;
  }
  if (a.size() != b.size()) return a.size() < b.size() ? -1 : 1;
  const int order = a.compare(b);
  return order < 0 ? -1 : order > 0 ? 1 : 0;
}

}  // namespace engine
