/*
 * Places pictures on shared texture pages and checks that they stay together and fill a page well
 * without overlapping. Pages outlive a test, so Forget clears them.
 */
#include "engine/render/ColorPages.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

// Each change of page costs a draw call.
TEST(ColorPages, AScreensPicturesLieTogetherAgainAfterAnotherPage) {
  const auto place = [] { return pages::Place(pages::LARGEST_PICTURE, pages::LARGEST_PICTURE, {}); };
  for (const char* page : {"a new one", "one that was emptied"}) {
    // Places largest pictures until a second page opens, leaving first and last apart.
    PageArea first = place(), last = first;
    while (last.page == first.page) last = place();
    pages::BeginFrame();
    for (PageArea* shown : {&first, &last}) {
      // When Use refuses an area, it has to be placed again, which must bring the two onto one
      // page.
      if (!pages::Use(*shown)) *shown = place();
    }
    EXPECT_EQ(first.page, last.page) << page;
    pages::BeginFrame();
  }
  pages::Forget();
}

TEST(ColorPages, PicturesOfAllSizesFillAPage) {
  pages::Forget();  // what earlier tests have placed
  std::vector<PageArea> areas;
  for (int i = 0, covered = 0; covered < pages::SIDE * pages::SIDE * 3 / 4; ++i) {
    // Sides run from 20 to 219; i = 1 gives 57 by 81.
    const int width = 20 + i * 37 % 200, height = 20 + i * 61 % 200;
    const PageArea area = areas.emplace_back(pages::Place(width, height, {}));
    covered += width * height;
    ASSERT_EQ(area.page, areas.front().page) << covered;
    ASSERT_TRUE(area.x >= 0 && area.y >= 0 && area.x + width <= pages::SIDE &&
                area.y + height <= pages::SIDE);
    for (const PageArea& other : areas) {
      if (&other == &areas.back()) continue;
      // Two areas are apart if they are separated along either axis.
      ASSERT_TRUE(area.x >= other.x + other.width || other.x >= area.x + width ||
                  area.y >= other.y + other.height || other.y >= area.y + height);
    }
  }
  pages::Forget();
}

}  // namespace
}  // namespace engine
