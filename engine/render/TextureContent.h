// What a texture holds, in memory and on the graphics card.
#pragma once

#include "engine/render/ColorPages.h"
#include "engine/render/Texture.h"

namespace engine {

struct Texture::Content {
  // Premultiplied, rows from the bottom, as the graphics card has them. Empty once only the card knows them.
  std::vector<std::uint8_t> pixels;
  bool changed = false;      // since the card got them
  bool rewritten = false;    // a film or the like: not worth a place on a shared page
  PageArea area;             // of a small picture
  unsigned handle = 0;       // on the card, as are the next two
  std::pair<int, int> size;  // as the card has it
  unsigned framebuffer = 0;
  unsigned depthBuffer = 0;
  bool isTarget = false;
  bool withDepth = false;
  bool toClear = false;  // before it is drawn into or shown
  bool filterChanged = false;
};

// For the engine's services: textures that take their content from drawing code.
struct TextureAccess {
  static Texture::Content& Of(const Texture& texture) { return *texture.m_Content; }
};

}  // namespace engine
