// The game's texts: numbers as players read them, cutting and joining, colours, and the ways between texts
// and bytes. Characters are counted in 16-bit units.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"

namespace game::Util {

// --- Numbers ---

std::string CommaString(std::int64_t number);        // 1,234,567
std::string CammaText(std::int64_t number);          // the same
int DigitNumber(std::int64_t number);                // how many digits it has
std::string Padding(std::int64_t value, int place);  // zeros in front, up to `place` signs
std::string HanToZenNum(std::string_view text);      // full-width digits
std::string HanToZenNum(int number);
std::string HanToZenNumUnder10(int number);              // only for single digits
std::string UTF8circleNum(int num);                      // ① to ⑳, else empty
std::string DownloadSizeString(std::int64_t bytes);      // mebibytes, two decimals cut off: 1.50
std::string DownloadGigaSizeString(std::int64_t bytes);  // gibibytes

// --- Pieces ---

// At most `max_line` pieces when that is above 0; the rest is dropped.
std::vector<std::string> StringSplitLength(std::string_view str, int separate_length, int max_line);
std::string ImplodeString(const std::vector<std::string>& texts, std::string_view insert);
std::vector<std::string> StringSplitWard(std::string_view str,
                                         std::string_view ward);  // without empty pieces
std::vector<int> StringSplitNumber(std::string_view str, std::string_view ward);
void setInsert(std::string& str1, std::string_view str2);  // before the first "@"
// Drops every "n@" and puts `str2` for each `meta_str`.
void StringChengeMeta(std::string& str1, std::string_view str2, std::string_view meta_str);
std::string RemoveFileExtension(std::string_view text);
std::string AllNumberOfText(std::string_view text);  // its digits alone
std::string NoBreakSpace(std::string_view text);
// Each number between the two tags becomes its CommaString; the tags go.
std::string ParseNumberTag(std::string_view text, std::string_view start_tag, std::string_view end_tag);

// --- Colours in texts ---

std::string SetRichTextColor(std::string_view str, std::string_view color);  // "RRGGBB" or "RRGGBBAA"
std::string SetRichTextColor(std::string_view str, const engine::Color& color);
std::string SetRichTextColorInt(std::string_view str, int r, int g, int b, int a);            // 0 to 255
std::string SetRichTextColorFloat(std::string_view str, float r, float g, float b, float a);  // 0 to 1
std::string PlainName(std::string name);  // a player's, so that it is no mark in the text that holds it

// --- Texts and bytes ---

std::string BytesToUTF8(std::string_view bytes);  // damaged bytes become U+FFFD
std::string UTF8ToBytes(std::string_view text);
std::string UnicodeToBytes(std::string_view text);  // UTF-16, low byte first, without a mark
std::string BytesToUnicode(std::string_view bytes);
// Resolves backslash escapes. None when one of them is unknown or cut short.
std::optional<std::string> UnicodeDecode(std::string_view text);
std::string UrlEncode(std::string_view text);
std::string UrlDecode(std::string_view text);
std::string GetMD5HashString(std::string_view text);  // upper case

void CopyString(const std::string& str);  // to the clipboard
std::string PasteString();                // empty when there is no text

}  // namespace game::Util
