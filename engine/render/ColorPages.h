// Shared textures into which glyphs and small pictures are copied, so that a whole list can be drawn at once.
//
// A place is kept as long as its page is used: whoever shows something from a page says so in each frame. A
// page that nobody has used for a while is emptied and filled anew; its users then find their place gone and
// ask for another one.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "engine/base/Geometry.h"

namespace engine {

class Texture;
using TexturePtr = std::shared_ptr<Texture>;

// In whole pixels from the lower left of its page.
struct PageArea {
  int page = -1;
  std::uint32_t generation = 0;
  int x = 0, y = 0, width = 0, height = 0;
};

namespace pages {

inline constexpr int SIDE = 2048;
inline constexpr int LARGEST_PICTURE = 256;

// Writes premultiplied pixels, rows from the bottom, when the page reaches the graphics card.
using Painter = std::function<std::vector<std::uint8_t>()>;

// Finds room for a part of the size, which must not be larger than a page.
PageArea Place(int width, int height, Painter painter);
// Whether a place still holds what was put there; keeps its page for this frame and the next.
bool Use(const PageArea& area);
bool Use(int page, std::uint32_t generation);
const TexturePtr& TextureOf(int page);
int Count();

void BeginFrame();
// Hands over what waits for the graphics card: (page, area, pixels).
void Upload(const std::function<void(Texture&, const PageArea&, const std::vector<std::uint8_t>&)>& write);
// The card has lost everything.
void Forget();

}  // namespace pages
}  // namespace engine
