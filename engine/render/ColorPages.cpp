#include "engine/render/ColorPages.h"

#include <algorithm>
#include <utility>

#include "engine/render/TextureContent.h"

namespace engine::pages {
namespace {

// What is taken of a page, seen from its free side: ledges from left to right.
struct Ledge {
  int x, width, top;
  int End() const { return x + width; }
};

struct Waiting {
  PageArea area;
  Painter painter;
};

struct Page {
  TexturePtr texture;  // made when something comes to lie there
  std::uint32_t generation = 1;
  std::uint64_t lastUsed = 0;
  std::vector<Ledge> ledges{{0, SIDE, 0}};
  std::vector<Waiting> waiting;

  bool IsEmpty() const { return ledges.size() == 1 && ledges.front().top == 0; }
  bool Place(int width, int height, PageArea& area);
};

// As low as it can lie, so that parts of all sizes fill a page.
bool Page::Place(int width, int height, PageArea& area) {
  int lowest = SIDE - height + 1;
  std::size_t place = 0;
  for (std::size_t i = 0; i < ledges.size() && ledges[i].x + width <= SIDE; ++i) {
    int top = 0;
    for (std::size_t below = i; below < ledges.size() && ledges[below].x < ledges[i].x + width; ++below)
      top = std::max(top, ledges[below].top);
    if (top >= lowest) continue;
    lowest = top;
    place = i;
  }
  if (lowest + height > SIDE) return false;

  const Ledge taken{ledges[place].x, width, lowest + height};
  const auto first = ledges.begin() + static_cast<std::ptrdiff_t>(place);
  const auto rest =
      std::find_if(first, ledges.end(), [&](const Ledge& ledge) { return ledge.End() > taken.End(); });
  if (rest != ledges.end()) *rest = {taken.End(), rest->End() - taken.End(), rest->top};
  ledges.insert(ledges.erase(first, rest), taken);
  area.x = taken.x;
  area.y = lowest;
  area.width = width;
  area.height = height;
  return true;
}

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
  page.ledges.assign(1, {0, SIDE, 0});
  page.waiting.clear();
}

bool hasSpilled = false;  // onto one more page, since the last frame began

// Parts that have long gone fill a page, and what a screen shows would lie scattered over this one and the
// next. So all are emptied when another one has been begun, unless that has just proved to be of no use.
void Sweep() {
  static std::uint64_t swept = 0;
  if (!std::exchange(hasSpilled, false) || frame == swept + 1) return;
  swept = frame;
  for (Page& page : Pages()) {
    Empty(page);
    if (&page != &Pages().front()) page.texture = nullptr;  // 16 MB that most screens can do without
  }
}

}  // namespace

PageArea Place(int width, int height, Painter painter) {
  std::vector<Page>& pages = Pages();
  PageArea area;
  const auto tryPage = [&](std::size_t i) {
    if (!pages[i].Place(width, height, area)) return false;
    if (!pages[i].texture) pages[i].texture = std::make_shared<PageTexture>();
    area.page = static_cast<int>(i);
    area.generation = pages[i].generation;
    pages[i].lastUsed = frame;
    pages[i].waiting.push_back({area, std::move(painter)});
    return true;
  };
  for (std::size_t i = 0; i < pages.size(); ++i) {
    if (!pages[i].IsEmpty() && tryPage(i)) return area;
  }
  hasSpilled = !std::ranges::all_of(pages, &Page::IsEmpty);
  for (std::size_t i = 0; i < pages.size(); ++i) {
    const bool isShown = pages[i].lastUsed + 1 >= frame;  // now or a moment ago
    if (isShown && !pages[i].IsEmpty()) continue;
    Empty(pages[i]);
    if (tryPage(i)) return area;
  }
  pages.emplace_back();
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
