// How glyphs become pictures on the shared pages.

#include "engine/text/Fermata.h"
#include "engine/text/Font.h"
#include "engine/text/FontFaces.h"

#include FT_OUTLINE_H
#include FT_STROKER_H

namespace engine::font {
namespace {

// Tells one picture from another: equal keys share a picture. Sizes are kept in steps so that
// nearly equal ones meet, 22.1 pixels giving 88 quarters just as 22 do.
struct GlyphKey {
  std::uint32_t glyph;
  std::uint16_t face;
  std::uint16_t size;     // in quarters of a pixel
  std::uint16_t outline;  // in eighths
  std::uint16_t quarter;
  std::uint16_t neighbourFace = 0;
  std::int16_t neighbourDistance = 0;  // 0 without a neighbour
  std::uint32_t neighbourGlyph = 0;
  bool operator==(const GlyphKey&) const = default;
};
struct GlyphHash {
  std::size_t operator()(const GlyphKey& key) const {
    const std::uint64_t look = key.size | static_cast<std::uint64_t>(key.outline) << 16 |
                               static_cast<std::uint64_t>(key.quarter) << 32;
    const std::uint64_t sign = key.glyph | static_cast<std::uint64_t>(key.face) << 32;
    // PictureOf clamps the distance to 0 or more, so widening it spreads no sign bit into the
    // upper half.
    const std::uint64_t neighbour = key.neighbourGlyph | static_cast<std::uint64_t>(key.neighbourDistance)
                                                             << 32;
    const std::uint64_t mixed =
        (sign + look * 0x9E3779B97F4A7C15u + neighbour * 0x94D049BB133111EBu) * 0xBF58476D1CE4E5B9u;
    // Folds the upper half into the lower one, so that the low bits depend on the whole key.
    return static_cast<std::size_t>(mixed ^ mixed >> 32);
  }
};

// A sign as a path, at its size and place; none when the font is damaged. Holds until the next one is made.
class GlyphPath {
 public:
  explicit GlyphPath(const GlyphKey& key) {
    // Quarters of a pixel to 64ths: 88 quarters are 22 pixels, or 1408.
    const int size = key.size * 16;
    if (key.face == DRAWN) {
      // The path lies inside m_Fermata, so this object has to outlive each use of Get and must not
      // be copied.
      m_Path = &m_Fermata.emplace(static_cast<float>(size)).outline;
    } else {
      const FT_Face face = Faces::Get().AtSize(key.face, size);
      // Embedded bitmaps are refused because stroking and shifting need an outline. Both early
      // returns leave m_Path null, which callers have to check.
      if (FT_Load_Glyph(face, key.glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0) return;
      if (face->glyph->format != FT_GLYPH_FORMAT_OUTLINE) return;
      m_Path = &face->glyph->outline;
    }
    FT_Outline_Translate(m_Path, key.quarter * 16, 0);
  }
  FT_Outline* Get() const { return m_Path; }

 private:
  FT_Outline* m_Path = nullptr;
  std::optional<Fermata> m_Fermata;
};

struct Frame {
  int left = 0, bottom = 0, width = 0, height = 0;
};

// Adds grey coverage as white premultiplied pixels, rows from the bottom.
void Cover(FT_Outline& path, const Frame& frame, std::vector<std::uint8_t>& pixels) {
  std::vector<std::uint8_t> grey(static_cast<std::size_t>(frame.width) * frame.height);
  FT_Bitmap bitmap{};
  bitmap.rows = static_cast<unsigned>(frame.height);
  bitmap.width = static_cast<unsigned>(frame.width);
  bitmap.pitch = -frame.width;  // rows from the bottom
  bitmap.buffer = grey.data();
  bitmap.num_grays = 256;
  bitmap.pixel_mode = FT_PIXEL_MODE_GRAY;
  // Brings the lower left corner of the frame to the origin of the bitmap, and the path goes back
  // afterwards. With left at -2 it moves 128 to the right.
  FT_Outline_Translate(&path, -frame.left * 64, -frame.bottom * 64);
  FT_Outline_Get_Bitmap(Faces::Get().Library(), &path, &bitmap);
  FT_Outline_Translate(&path, frame.left * 64, frame.bottom * 64);
  for (std::size_t i = 0; i < grey.size(); ++i) {
    // The greater coverage wins instead of the sum, so stroke and filling can overlap without
    // running past 255. All four bytes of a pixel are equal here, hence reading the first is
    // enough.
    if (grey[i] > pixels[i * 4]) std::memset(&pixels[i * 4], grey[i], 4);
  }
}

// The width is the radius in 64ths, so the stroke reaches that far to each side of the path. On a
// failure nothing is added and the sign itself is still painted by Paint.
void CoverStroke(FT_Outline& path, int width, const Frame& frame, std::vector<std::uint8_t>& pixels) {
  const FT_Library library = Faces::Get().Library();
  FT_Stroker stroker = nullptr;
  if (FT_Stroker_New(library, &stroker) != 0) return;
  FT_Stroker_Set(stroker, width, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
  FT_UInt points = 0, contours = 0;
  FT_Outline stroke{};
  // The conditions run in order: the counts are known only after parsing, and the outline is
  // released below only if its creation succeeded.
  if (FT_Stroker_ParseOutline(stroker, &path, false) == 0 &&
      FT_Stroker_GetCounts(stroker, &points, &contours) == 0 && points > 0 &&
      FT_Outline_New(library, points, static_cast<FT_Int>(contours), &stroke) == 0) {
    stroke.n_points = 0;  // the export appends
    stroke.n_contours = 0;
    FT_Stroker_Export(stroker, &stroke);
    Cover(stroke, frame, pixels);
    FT_Outline_Done(library, &stroke);
  }
  FT_Stroker_Done(stroker);
}

std::vector<std::uint8_t> Paint(const GlyphKey& key, const Frame& frame) {
  std::vector<std::uint8_t> pixels(static_cast<std::size_t>(frame.width) * frame.height * 4);
  {
    // The block ends the life of this path before the neighbour is loaded, since both may use the
    // same glyph slot of a face.
    const GlyphPath path(key);
    if (!path.Get()) return pixels;
    if (key.outline) CoverStroke(*path.Get(), key.outline * 8, frame, pixels);
    Cover(*path.Get(), frame, pixels);  // the stroke alone is hollow
  }
  if (key.neighbourDistance) {
    // The neighbour as it stands in this frame.
    GlyphKey other{key.neighbourGlyph, key.neighbourFace, key.size, key.outline, 0};
    // Splits the neighbour's place into whole pixels and a quarter from 0 to 3. Quarter 1 and
    // distance 42 give -41, thus -11 pixels and 3 quarters; the frame then moves 11 pixels to the
    // right in the neighbour's own coordinates.
    const int place = key.quarter - key.neighbourDistance, whole = place >> 2;
    other.quarter = static_cast<std::uint16_t>(place & 3);
    const std::vector<std::uint8_t> covered =
        Paint(other, {frame.left - whole, frame.bottom, frame.width, frame.height});
    // Takes out what the neighbour covers, its outline included. The inner call has no neighbour
    // of its own, so the recursion ends after one step.
    for (std::size_t i = 0; i < pixels.size(); ++i) {
      pixels[i] = static_cast<std::uint8_t>(std::max(pixels[i] - covered[i], 0));
    }
  }
  return pixels;
}

Frame FrameOf(const GlyphKey& key) {
  FT_BBox box{0, 0, 0, 0};
  const GlyphPath path(key);
  // The control box also holds the control points of curves, so it may be larger than the shape
  // but never cuts it. Without a path the box stays empty and a small transparent frame results.
  if (path.Get()) FT_Outline_Get_CBox(path.Get(), &box);
  // A transparent pixel all around, so that a scaled or turned glyph has soft edges.
  const int room = key.outline * 8;
  // The shift rounds down for negative places too: -70 gives -2. Adding 63 first rounds up, so 65
  // gives 2.
  const auto down = [](FT_Pos place) { return static_cast<int>(place >> 6); };
  const int left = down(box.xMin - room) - 1, bottom = down(box.yMin - room) - 1;
  const int right = down(box.xMax + room + 63) + 1, top = down(box.yMax + room + 63) + 1;
  return {left, bottom, std::min(right - left, pages::SIDE), std::min(top - bottom, pages::SIDE)};
}

}  // namespace

const GlyphPicture& PictureOf(const Sign& sign, float pixels, int quarter, float outline,
                              const Neighbour& neighbour) {
  using Known = std::unordered_map<GlyphKey, GlyphPicture, GlyphHash>;
  // Never destroyed, and no entry is erased, so the returned references stay valid while the map
  // grows.
  static Known& known = *new Known;
  const auto steps = [](float value, float most) {
    return static_cast<std::uint16_t>(std::lround(std::clamp(value, 0.0f, most)));
  };
  GlyphKey key{sign.glyph, sign.face, steps(pixels * 4, 2000), steps(outline * 8, 800),
               static_cast<std::uint16_t>(quarter)};
  // Only outlined glyphs depend on the neighbour; plain ones share one picture whatever stands
  // beside them.
  if (neighbour.sign && key.outline) {
    key.neighbourGlyph = neighbour.sign->glyph;
    key.neighbourFace = neighbour.sign->face;
    key.neighbourDistance = static_cast<std::int16_t>(std::clamp(neighbour.distance, 0, 32000));
  }
  GlyphPicture& picture = known[key];
  // When Use refuses the area, the same entry is measured and placed anew.
  if (pages::Use(picture.area)) return picture;
  const Frame frame = FrameOf(key);
  picture.left = frame.left;
  picture.bottom = frame.bottom;
  picture.area = pages::Place(frame.width, frame.height, [key, frame] { return Paint(key, frame); });
  return picture;
}

}  // namespace engine::font
