/*
 * Builds small scenes in which one node cuts or fades another, draws them and reads single pixels
 * on both sides of the expected edge. The middle of the screen is pixel (667, 375), so the offsets
 * in the checks are canvas units from there. A changed setting shows only after the next Draw,
 * which is why the tests draw again before they look.
 */
#include <gtest/gtest.h>

#include "engine/ui/Pointer.h"
#include "tests/engine/render/Stage.h"

namespace engine {
namespace {

TEST(Masks, RectanglesCutWhatLiesBelowThem) {
  Stage stage;
  const Ref<Node> outer = Node::CreateWithRect("Outer", stage.canvas);
  outer->SetSizeDelta({200, 200});
  const Ref<RectMask> mask = outer->Add<RectMask>();
  const Ref<Node> inner = Node::CreateWithRect("Inner", outer);
  inner->SetSizeDelta({100, 400});
  // Nested masks leave their intersection: 50 units to either side from the inner one, 100 up and
  // down from the outer one. The point (48, 98) is just inside both limits.
  inner->Add<RectMask>();
  Stage::AddArea(inner, {-300, -300, 600, 600}, RED);
  stage.Draw();
  EXPECT_EQ(stage.At(667 + 48, 375 + 98), RED);
  EXPECT_EQ(stage.At(667 + 52, 375), BLACK);   // beyond the inner one
  EXPECT_EQ(stage.At(667, 375 + 102), BLACK);  // beyond the outer one
  // A negative inset widens the mask, here at the top from 100 to 108, so a point at 106 comes
  // into view.
  mask->SetInsets({0, 0, 0, -8});
  stage.Draw();
  EXPECT_EQ(stage.At(667, 375 + 106), RED);
  // The inner strip turns with its parent. Up to the left, (-70, 70) lies 99 units along it; up to
  // the right, the same 99 units lead across it, where only 50 are open.
  outer->SetLocalAngles({0, 0, 45});
  stage.Draw();
  EXPECT_EQ(stage.At(667 - 70, 375 + 70), RED);
  EXPECT_EQ(stage.At(667 + 70, 375 + 70), BLACK);
  outer->SetLocalAngles({0, 0, 0});
  outer->SetWidth(0);  // a line that is still to be written
  stage.Draw();
  EXPECT_EQ(stage.At(667, 375), BLACK);
}

TEST(Masks, PicturesCutByTheirShapeWhileTheyAreOn) {
  Stage stage;
  Pixels half{2, 1, {255, 255, 255, 255, 255, 255, 255, 0}};  // only its left side is there
  const Ref<Image> shape =
      Stage::AddArea(stage.canvas, {-100, -100, 200, 200}, BLUE, Texture::Create(half, TextureFilter::SHARP));
  shape->GetNode()->Add<PictureMask>();
  Stage::AddArea(shape->GetNode(), {-150, -50, 300, 100}, RED);
  Stage::AddArea(stage.canvas, {-150, -170, 300, 40}, GREEN);  // beside the mask
  stage.Draw();
  EXPECT_EQ(stage.At(667 - 50, 375), RED);
  EXPECT_EQ(stage.At(667 - 50, 375 + 80), BLUE);  // the shape itself
  EXPECT_EQ(stage.At(667 + 50, 375), BLACK);
  EXPECT_EQ(stage.At(667 - 120, 375), BLACK);
  EXPECT_EQ(stage.At(667 + 50, 375 - 150), GREEN);
  // Touches follow what is seen.
  const auto hits = [](float x) { return pointer::HitsAt({x, 375}).size(); };
  EXPECT_EQ(hits(667 - 50), 2u);
  EXPECT_EQ(hits(667 + 50), 1u);
  // Only the child's rectangle reaches this far left, and the mask cuts it there, so nothing is
  // hit.
  EXPECT_EQ(hits(667 - 120), 0u);
  // A disabled image no longer masks: its child appears, and can be touched, over its full 300
  // units.
  shape->SetEnabled(false);
  stage.Draw();
  EXPECT_EQ(stage.At(667 + 50, 375), RED);
  EXPECT_EQ(hits(667 + 50), 1u);
  EXPECT_EQ(hits(667 - 120), 1u);
}

TEST(Masks, SpritesChooseTheirSideOfSpriteMasks) {
  Stage stage;
  const Ref<Node> mask = Node::Create("Mask");
  mask->SetPosition({0, 0, 10});
  mask->Add<SpriteMask>()->SetPicture(WholePicture(Stage::Plain(100, 100, WHITE)));
  const Ref<Node> node = Node::Create("Sprite");
  node->SetPosition({0, 0, 10});
  const Ref<Sprite> sprite = node->Add<Sprite>();
  sprite->SetPicture(WholePicture(Stage::Plain(300, 300, ColorOf(RED))));
  // Gives the pixel in the middle, under the mask, and one 100 pixels to the right, beyond the
  // mask but still on the sprite.
  const auto look = [&](MaskInteraction interaction) {
    sprite->SetMaskInteraction(interaction);
    stage.Draw();
    return std::pair(stage.At(667, 375), stage.At(667 + 100, 375));
  };
  EXPECT_EQ(look(MaskInteraction::NONE), std::pair(RED, RED));
  EXPECT_EQ(look(MaskInteraction::INSIDE), std::pair(RED, BLACK));
  EXPECT_EQ(look(MaskInteraction::OUTSIDE), std::pair(BLACK, RED));
  Destroy(mask);
  EXPECT_EQ(look(MaskInteraction::INSIDE), std::pair(BLACK, BLACK));
}

TEST(Groups, AlphaReachesPicturesButNotTheWorld) {
  Stage stage;
  const Ref<Node> outer = Node::CreateWithRect("Outer", stage.canvas);
  outer->Add<CanvasGroup>()->SetAlpha(0.5f);
  const Ref<Node> inner = Node::CreateWithRect("Inner", outer);
  inner->Add<CanvasGroup>()->SetAlpha(0.5f);
  const Ref<Image> image = Stage::AddArea(inner, {-50, -50, 100, 100}, PALE);
  const Ref<Node> node = Node::Create("Sprite", inner);
  node->SetLocalScale(100);
  node->SetLocalX(200);
  node->Add<Sprite>()->SetPicture(WholePicture(Stage::Plain(100, 100, ColorOf(RED))));
  stage.Draw();
  // Nested groups multiply: 0.5 * 0.5 * 255 is about 64 over black. The sprite below the same two
  // groups keeps its full red.
  EXPECT_EQ(stage.At(667, 375), (Shade{64, 64, 64}));
  EXPECT_EQ(stage.At(667 + 200, 375), RED);
  image->SetFollowsGroups(false);
  stage.Draw();
  EXPECT_EQ(stage.At(667, 375), PALE);
}

}  // namespace
}  // namespace engine
