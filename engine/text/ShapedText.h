// Texts taken apart: tags read, signs measured, places found where a line may end. Equal texts of equal style
// share one, so lists that show the same again pay nothing.
#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "engine/text/Font.h"

namespace engine::text {

struct Style {
  float size = 22;
  float letterSpacing = 0;
  bool bold = false;
  bool readsTags = true;
  bool operator==(const Style&) const = default;
};

enum class UnitKind : std::uint8_t {
  SIGN,
  BLANK,
  LINE_END,
  NOTHING,  // of a tag, or the second half of a pair
};

// One for each 16-bit unit of the text.
struct Unit {
  const font::Sign* sign = nullptr;
  float advance = 0;
  float size = 0;
  std::uint32_t color = 0;  // given by a tag, if it has one
  bool hasColor = false;
  bool mayEndLine = false;  // behind this unit
  UnitKind kind = UnitKind::NOTHING;
};

struct ShapedText {
  Style style;
  std::vector<Unit> units;
  float width = 0;  // of the longest line, without wrapping
};
using ShapedTextPtr = std::shared_ptr<const ShapedText>;

ShapedTextPtr Shape(std::string_view text, const Style& style);

struct Line {
  int first, end;  // units, its blanks and line end included
  float width;
  float size;      // of its largest sign
  float baseline;  // below the top of the text
};
struct Lines {
  std::vector<Line> lines;
  float height = 0;
};
// Signs that do not fit go to the next line; a negative width never wraps.
void BreakLines(const ShapedText& text, float width, float lineSpacing, Lines& result);

}  // namespace engine::text
