#include "engine/render/ColorPages.h"

#include <algorithm>
#include <utility>

#include "engine/render/TextureContent.h"

namespace engine::pages {
namespace {

// Parts of like height stand side by side on a shelf.
struct Shelf {
  int y, height, used;
};

struct Waiting {
  PageArea area;
  Painter painter;
};

struct Page {
  TexturePtr texture;
  std::uint32_t generation = 1;
  std::uint64_t lastUsed = 0;
  std::vector<Shelf> shelves;
  int top = 0;
  std::vector<Waiting> waiting;

  bool IsCrowded() const { return top > SIDE * 3 / 4; }
  bool Place(int width, int height, PageArea& area) {
    Shelf* best = nullptr;
    for (Shelf& shelf : shelves) {
      const bool fits =
          shelf.height >= height && shelf.height <= height + height / 4 + 2 && shelf.used + width <= SIDE;
      if (fits && (!best || shelf.height < best->height)) best = &shelf;
    }
    if (!best) {
      // Heights in steps, so that a shelf serves many glyphs.
      const int stepped = std::min((height + 3) / 4 * 4, SIDE - top);
      if (stepped < height) return false;
      best = &shelves.emplace_back(Shelf{top, stepped, 0});
      top += stepped;
    }
    area.x = best->used;
    area.y = best->y;
    area.width = width;
    area.height = height;
    best->used += width;
    return true;
  }
};

std::uint64_t frame = 2;

std::vector<Page>& Pages() {
  static std::vector<Page> pages;
  return pages;
}

class PageTexture final : public Texture {
 public:
  PageTexture() : Texture(SIDE, SIDE, TextureFilter::SMOOTH) {}
};

void Empty(Page& page) {
  ++page.generation;
  page.shelves.clear();
  page.top = 0;
  page.waiting.clear();
}

bool hasGrown = false;  // by a page, since the last sweep

// One part that stays on the screen keeps a whole page of parts that have long gone. So all are emptied when
// a page had to be added, lest a screen's pictures lie scattered over them, and when they run full, unless
// that has just proved to be of no use.
void Sweep() {
  static bool hadRoom = true;  // since the last sweep
  static std::uint64_t swept = 0;
  const bool isCrowded = Pages().size() >= 2 && std::ranges::all_of(Pages(), &Page::IsCrowded);
  if (!isCrowded && frame > swept + 1) hadRoom = true;
  const bool isOfUse = isCrowded && std::exchange(hadRoom, false);
  if (!std::exchange(hasGrown, false) && !isOfUse) return;
  swept = frame;
  for (Page& page : Pages()) Empty(page);
}

}  // namespace

PageArea Place(int width, int height, Painter painter) {
  std::vector<Page>& pages = Pages();
  PageArea area;
  const auto tryPage = [&](std::size_t i) {
    if (!pages[i].Place(width, height, area)) return false;
    area.page = static_cast<int>(i);
    area.generation = pages[i].generation;
    pages[i].lastUsed = frame;
    pages[i].waiting.push_back({area, std::move(painter)});
    return true;
  };
  // Gaps on crowded pages come last: they would scatter a screen's pictures.
  for (const bool isCrowded : {false, true}) {
    for (std::size_t i = 0; i < pages.size(); ++i) {
      if (pages[i].IsCrowded() == isCrowded && tryPage(i)) return area;
    }
  }
  for (std::size_t i = 0; i < pages.size(); ++i) {
    if (pages[i].lastUsed + 1 >= frame) continue;  // on the screen, now or a moment ago
    Empty(pages[i]);
    if (tryPage(i)) return area;
  }
  hasGrown = !pages.empty();
  Page& page = pages.emplace_back();
  page.texture = std::make_shared<PageTexture>();
  tryPage(pages.size() - 1);
  return area;
}

bool Use(int page, std::uint32_t generation) {
  std::vector<Page>& pages = Pages();
  if (page < 0 || page >= static_cast<int>(pages.size()) || pages[page].generation != generation)
    return false;
  pages[page].lastUsed = frame;
  return true;
}
bool Use(const PageArea& area) {
  return Use(area.page, area.generation);
}

const TexturePtr& TextureOf(int page) {
  return Pages()[page].texture;
}
int Count() {
  return static_cast<int>(Pages().size());
}

void BeginFrame() {
  ++frame;
  Sweep();
}

void Upload(const std::function<void(Texture&, const PageArea&, const std::vector<std::uint8_t>&)>& write) {
  for (Page& page : Pages()) {
    for (const Waiting& waiting : page.waiting) write(*page.texture, waiting.area, waiting.painter());
    page.waiting.clear();
  }
}

void Forget() {
  for (Page& page : Pages()) Empty(page);
}

}  // namespace engine::pages
