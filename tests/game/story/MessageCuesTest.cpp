/*
 * Checks that each eye cue is reported once, as -1 for closing and 1 for opening, when typing
 * passes its place, and that a page knows whether it ends with closed eyes.
 */
#include "game/story/cast/MessageCues.h"

#include <gtest/gtest.h>

namespace game {
namespace {

TEST(MessageCues, HappenOnceAndTheLatestCounts) {
  SubEvent::MessageEyeData eyes;
  // Closing comes at letters 3 and 10, opening at 7 and 10. Where both fall on 10, closing counts.
  eyes.Add({3, 10}, {7, 10});
  eyes.Add({}, {0});
  const struct {
    int page, typed, expected;
  } CALLS[] = {{0, 2, 0},     {0, 5, -1},   {0, 6, 0}, {0, 8, 1},
               {0, 1000, -1}, {0, 1000, 0}, {1, 0, 1}, {2, 5, 0}};
  for (const auto& call : CALLS) {
    EXPECT_EQ(eyes.CheckHappenEye(call.page, call.typed), call.expected) << call.page << ", " << call.typed;
  }
  EXPECT_TRUE(eyes.CheckCloseEye(0)) << "what was closed must be opened when the page is left";
  EXPECT_FALSE(eyes.CheckCloseEye(1));
  EXPECT_FALSE(eyes.CheckCloseEye(2));
}

}  // namespace
}  // namespace game
