/*
 * Checks the filters that keep one class of characters and drop the rest, and the sizes of the
 * character lists. Filters can be chained, each narrowing what the one before has left.
 */
#include "game/util/TextFilter.h"

namespace game {
namespace {

TEST(TextFilter, KeepsOneClass) {
  struct Case {
    std::string (*filter)(std::string_view);
    std::string_view text, kept;
  };
  // A sign counts for Number only before the first digit, leading spaces aside: "  -12a3" keeps
  // its minus, "1-2" loses it.
  for (const Case& c : {Case{TextFilter::Number, "  -12a3", "-123"}, Case{TextFilter::Number, "1-2", "12"},
                        Case{TextFilter::Number, "+", "+"}, Case{TextFilter::Number, "   ", ""},
                        Case{TextFilter::XDigit, "0xFG", "0F"}, Case{TextFilter::Print, "a 月~\n", "a ~"},
                        Case{TextFilter::Graph, "a 月~\n", "a~"}}) {
    EXPECT_EQ(c.filter(c.text), c.kept) << c.text;
  }
  EXPECT_EQ(TextFilter("a b1").Graph().Alphabet().Text(), "ab");
  EXPECT_EQ(CharacterList().AddHalfKana().AddFullSpace().List().size(), 65u);
  EXPECT_EQ(CharacterList().AddHira().AddFullKana().AddFullAlphameric().List().size(), 83u + 86 + 75);
}

}  // namespace
}  // namespace game
