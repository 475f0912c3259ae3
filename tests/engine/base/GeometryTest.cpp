/*
 * Checks rectangle cuts, colour texts and the order in which angles are applied. Rotations are
 * compared by distance, since floats rarely match exactly after sines and cosines.
 */
#include "engine/base/Geometry.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(Geometry, RectanglesCut) {
  EXPECT_EQ((Rect{0, 0, 10, 10}.CutBy({5, -5, 10, 10})), (Rect{5, 0, 5, 5}));
  // Without overlap the size is zero, not negative.
  const Rect apart = Rect{0, 0, 1, 1}.CutBy({5, 5, 1, 1});
  EXPECT_EQ(apart.Size(), Vec2(0, 0));
}

TEST(Geometry, ColoursReadWriteAndPack) {
  Color color;
  ASSERT_TRUE(Color::Parse("#ff8000", color));
  // Red sits in the lowest byte and alpha in the highest.
  EXPECT_EQ(color.Packed(), 0xFF0080FFu);
  EXPECT_EQ(color.ToText(), "#FF8000");
  ASSERT_TRUE(Color::Parse("#00000080", color));
  EXPECT_EQ(color.ToText(), "#00000080");
  for (const char* text : {"", "#", "ff8000", "#ff80", "#gg0000", "#ff80001", "#ff8000111"}) {
    EXPECT_FALSE(Color::Parse(text, color)) << text;
  }
  // Channels are clamped to 0 to 1, and NaN counts as 0.
  EXPECT_EQ((Color{2, -1, std::nanf(""), 1}.Packed()), 0xFF0000FFu);
}

TEST(Geometry, AnglesTurnAboutZThenXThenY) {
  const Vec3 right(1, 0, 0), up(0, 1, 0);
  EXPECT_LT(glm::distance(RotationOf({0, 0, 90}) * right, up), 1e-6f);
  // First up by z, then forward by x, then round by y.
  EXPECT_LT(glm::distance(RotationOf({90, 90, 90}) * right, right), 1e-6f);
  // At x = 90 the y and z turns share an axis, so many pairs describe one rotation; the expected
  // one has z = 0.
  for (const Vec3 degrees : {Vec3(0, 0, 0), Vec3(10, 200, 300), Vec3(350, 0, 180), Vec3(90, 30, 0)}) {
    EXPECT_LT(glm::distance(DegreesOf(RotationOf(degrees)), degrees), 0.1f) << degrees.x;
  }
}

}  // namespace
}  // namespace engine
