#include "engine/render/ColorPages.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

// Each change of page costs a draw call.
TEST(ColorPages, AScreensPicturesLieTogetherAgainAfterANewPage) {
  const auto place = [] { return pages::Place(pages::LARGEST_PICTURE, pages::LARGEST_PICTURE, {}); };
  PageArea first = place(), last = first;
  for (const int before = pages::Count(); pages::Count() == before;) last = place();
  pages::BeginFrame();
  for (PageArea* shown : {&first, &last}) {
    if (!pages::Use(*shown)) *shown = place();
  }
  EXPECT_EQ(first.page, last.page);
  pages::Forget();
}

}  // namespace
}  // namespace engine
