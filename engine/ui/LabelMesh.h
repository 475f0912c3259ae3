// What a label keeps between frames, and how its signs become meshes.
#pragma once

#include "engine/text/ShapedText.h"
#include "engine/ui/Label.h"

namespace engine {

// One picture of a sign: on which page, and where on the canvas. Shadows lie below outlines, these below the
// signs.
struct GlyphQuad {
  enum Layer { SHADOW, OUTLINE, SIGN };
  Layer layer;
  int page;
  std::uint32_t generation;
  int unit;
  Vertex corners[4];  // lower left, upper left, upper right, lower right
};

struct PlacedSign {
  const text::Unit* unit = nullptr;
  Vec2 pen{0};  // in pixels
};

struct Label::Shaped {
  text::ShapedTextPtr text;  // none when it has to be made anew
  text::Lines lines;
  float linesWidth = 0;
  bool hasLines = false;

  struct PageMesh {
    int page;
    std::uint32_t generation;
    GlyphQuad::Layer layer;
    Mesh mesh;
  };
  std::vector<PageMesh> meshes;
  std::size_t meshCount = 0;  // the others keep their memory
  float pixels = 0;           // a unit, when the glyphs were made

  bool HoldsItsPages() const;
  void Add(const GlyphQuad& quad);
};

}  // namespace engine
