// What a texture holds, in memory and on the graphics card.
#pragma once

#include "engine/render/ColorPages.h"
#include "engine/render/Texture.h"

namespace engine {

class PendingPicture;

struct Texture::Content {
  std::shared_ptr<PendingPicture> pending;  // while there is one, nothing below is known yet

  // Premultiplied, rows from the bottom, as the graphics card has them. Empty once only the card knows them.
  std::vector<std::uint8_t> pixels;
  bool changed = false;      // since the card got them
  bool rewritten = false;    // a film or the like: not worth a place on a shared page
  PageArea area;             // of a small picture
  PageArea halfArea;         // the same at half its size, for where it is drawn smaller still
  unsigned handle = 0;       // on the card, as are the next two
  std::pair<int, int> size;  // as the card has it
  unsigned framebuffer = 0;
  unsigned depthBuffer = 0;
  bool hasStencil = false;  // that buffer is attached
  bool isTarget = false;
  bool withDepth = false;
  bool toClear = false;  // before it is drawn into or shown
  bool filterChanged = false;
  bool shrinks = false;  // the card has it at half of its size, too

  // What drawing may spare itself.
  Rect painted{0, 0, 1, 1};  // in fractions; all is clear outside
  bool isOpaque = false;
  bool isWhite = false;                        // all over
  std::vector<std::pair<Rect, Rect>> paintIn;  // what has been asked for, and the answers
  std::uint64_t version = NewVersion();        // no two textures ever have the same
  std::uint64_t seenIn = 0, coveredIn = 0;     // the last drawn frames in which a part with it was so

  static inline std::uint64_t drawnFrame = 1;
  static std::uint64_t NewVersion();

  void SetPixels(const Pixels& from);
  void SetPixels(Pixels&& from);  // takes their room
  void TakePending();
  void SetPainted(const Rect& pixels, int width, int height);
  // The part of an area that is not clear, in pixels from the lower left. All of it when only the card knows.
  Rect PaintIn(const Rect& area, int width, int height);
  void NoteChange() { version = NewVersion(); }
  void NoteUse(bool isSeen) { (isSeen ? seenIn : coveredIn) = drawnFrame; }
  bool IsClear() const { return !(painted.width > 0 && painted.height > 0); }
  bool IsSeen() const { return seenIn == drawnFrame; }
  bool IsCovered() const { return coveredIn == drawnFrame && !IsSeen(); }

 private:
  void Premultiply(int width, int height, bool isComplete);
};

// Premultiplied pixels at half the size.
std::vector<std::uint8_t> Halved(const std::uint8_t* pixels, int width, int height);

// For the engine's services: textures that take their content from drawing code.
struct TextureAccess {
  using Content = Texture::Content;
  static Texture::Content& Of(const Texture& texture) {
    if (texture.m_Content->pending) texture.m_Content->TakePending();
    return *texture.m_Content;
  }
};

}  // namespace engine
