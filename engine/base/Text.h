// Texts are UTF-8. Where the game counts, cuts or types characters it counts 16-bit units, and never splits a
// character that takes two of them.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Takes one character off the front of `text`, 0 when it is empty. Each damaged byte reads as U+FFFD.
char32_t TakeCharacter(std::string_view& text);
void AppendCharacter(std::string& text, char32_t character);
// Replaces damaged bytes, so that everything later can rely on the text.
std::string CleanText(std::string_view text);
std::size_t SoundLength(std::string_view text);  // up to the first damaged byte

std::size_t UnitCount(std::string_view text);  // 16-bit units
// The characters that lie wholly inside the units from `start` on, without a pair that the cut would split.
std::string UnitSubstring(std::string_view text, std::size_t start, std::size_t count = std::string::npos);
std::u16string ToUnits(std::string_view text);
std::string FromUnits(std::u16string_view units);  // a lone half of a pair reads as U+FFFD

std::string_view TrimBlanks(std::string_view text);  // spaces, tabs, line ends and U+3000 at both ends
std::vector<std::string> Split(std::string_view text, std::string_view separator);  // keeps empty pieces
std::string Join(const std::vector<std::string>& pieces, std::string_view separator);
std::string ReplaceAll(std::string text, std::string_view what, std::string_view with);
std::string LowerAscii(std::string_view text);
std::string UpperAscii(std::string_view text);

// The order for texts without a stated one: letters before their case, then by code point.
int CompareText(std::string_view a, std::string_view b);

}  // namespace engine
