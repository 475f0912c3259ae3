// Glyphs: which face has a sign, how far it advances, and its picture on a shared page.
//
// The face is Noto Sans CJK TC, as the system's font settings find it; what it lacks comes from whatever font
// has it. Glyphs are grey coverage at their pixel size, unhinted, at quarters of a pixel.
#pragma once

#include "engine/render/ColorPages.h"

namespace engine::font {

// Of the font size: the height of a line, and how far the baseline lies below its middle.
inline constexpr float LINE_HEIGHT = 1.448f;
inline constexpr float MIDDLE = 0.37f;

struct Sign {
  std::uint16_t face = 0;
  std::uint32_t glyph = 0;
  float advance = 0;     // of the font size
  bool isBlank = false;  // has no picture
};
const Sign& Find(char32_t character, bool bold);

struct GlyphPicture {
  PageArea area;
  // From the pen's whole pixel on the baseline to the lower left corner of the area, y up.
  int left = 0, bottom = 0;
};
// What stands to the left of a sign. Transparent outlines leave out what the neighbour's outline already
// covers, or the overlap would show as a dark seam.
struct Neighbour {
  const Sign* sign = nullptr;
  int distance = 0;  // from its pen to this one, in quarters of a pixel
};

// `pixels` is the font size; `quarter` the pen's place behind its whole pixel, from 0 to 3. An outline is
// drawn around the sign and covers it. The picture holds for this frame.
const GlyphPicture& PictureOf(const Sign& sign, float pixels, int quarter, float outline = 0,
                              const Neighbour& neighbour = {});

}  // namespace engine::font
