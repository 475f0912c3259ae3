/*
 * Decides from two adjoining characters alone whether a line may end between them. Signs that hold
 * together are asked first, then blanks, then scripts, and last the marks barred from either end
 * of a line; an earlier rule overrules the later ones.
 */
#include "engine/text/LineRules.h"

#include <string_view>

namespace engine::text {
namespace {

using Signs = std::u32string_view;

constexpr Signs BLANKS = U" \t\u2000\u2001\u2002\u2003\u2004\u2005\u2006\u2008\u2009\u200A\u205F\u3000";
constexpr Signs HOLDS = U"\u00A0\u202F\u2007\u2060\uFEFF\u200D";
constexpr Signs NEVER_FIRST =
    U"、。，．・：；？！‼⁇⁈⁉）］｝」』】〕〉》〗〙”’～〜ー々〻ゝゞヽヾ％‰℃°"
    U"ぁぃぅぇぉっゃゅょゎゕゖァィゥェォッャュョヮヵヶ"
    U",.:;?!)]}%\u2013";
constexpr Signs IN_PAIRS = U"…‥—―";
constexpr Signs NEVER_LAST = U"（［｛「『【〔〈《〖〘“‘([{＄￥＃$#";

bool IsOneOf(char32_t character, Signs signs) {
  return signs.find(character) != Signs::npos;
}

// Signs that stand for themselves: ideographs, kana, full-width forms, symbols, pictures.
bool StandsAlone(char32_t character) {
  return (character >= 0x2190 && character <= 0x27BF) || (character >= 0x2E80 && character <= 0xA4CF) ||
         (character >= 0xAC00 && character <= 0xD7A3) || (character >= 0xF900 && character <= 0xFAFF) ||
         (character >= 0xFE30 && character <= 0xFE4F) || (character >= 0xFF00 && character <= 0xFFEF) ||
         character >= 0x10000 || IsOneOf(character, IN_PAIRS) || IsOneOf(character, U"※×÷");
}

}  // namespace

bool MayBreakBetween(char32_t left, char32_t right) {
  // A blank on the right refuses the break, so blanks stay with the line before them: "a b" breaks
  // behind the blank.
  if (IsOneOf(left, HOLDS) || IsOneOf(right, HOLDS) || IsOneOf(right, BLANKS)) return false;
  if (left == U'\u200B' || IsOneOf(left, BLANKS)) return true;
  // One sign that stands alone on either side is enough; two letters stay together.
  if (!StandsAlone(left) && !StandsAlone(right)) return false;
  if (left == right && IsOneOf(left, IN_PAIRS)) return false;
  return !IsOneOf(right, NEVER_FIRST) && !IsOneOf(left, NEVER_LAST);
}

}  // namespace engine::text
