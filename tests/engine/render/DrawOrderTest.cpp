/*
 * Draws areas and sprites on a stage and reads pixels back to see which one ended up in front. The
 * first tests also count draw calls, because parts may be grouped by texture only as long as the
 * picture stays the same. The others raise one sorting rule after another and look at the pixel in
 * the middle, where everything overlaps.
 */
#include <random>

#include <gtest/gtest.h>

#include "engine/base/Format.h"
#include "engine/render/Layers.h"
#include "engine/render/Renderer.h"
#include "tests/engine/render/Stage.h"

namespace engine {
namespace {

// Parts are drawn together by texture; none of it may show.
TEST(DrawOrder, LaterSiblingsLieInFrontHoweverPartsAreBatched) {
  Stage stage(667, 375);
  const TexturePtr textures[] = {Stage::Plain(8, 8, WHITE), Stage::Plain(300, 300, WHITE),
                                 Stage::Plain(400, 260, WHITE)};
  // The generator's numbers are fixed by the standard, so a seed of 7 gives the same 600 parts
  // everywhere.
  std::mt19937 random(7);
  const auto number = [&](int below) { return static_cast<int>(random() % static_cast<unsigned>(below)); };
  struct Part {
    Rect area;
    Shade shade;
  };
  std::vector<Part> parts;
  for (int i = 0; i < 600; ++i) {
    // In canvas units of half a pixel, on whole pixels.
    const Rect area{static_cast<float>(number(600) - 330) * 2, static_cast<float>(number(330) - 185) * 2,
                    static_cast<float>(number(60) + 1) * 2, static_cast<float>(number(40) + 1) * 2};
    parts.push_back({area, {number(256), number(256), number(256)}});
    Stage::AddArea(stage.canvas, area, parts.back().shade, textures[number(3)]);
  }
  stage.Draw();
  for (int y = 1; y < 375; y += 7) {
    for (int x = 1; x < 667; x += 7) {
      // Turns the middle of a pixel into canvas units, two to a pixel with zero at the center: x =
      // 1 gives 3 - 667 = -664.
      const Vec2 place((static_cast<float>(x) + 0.5f) * 2 - 667, (static_cast<float>(y) + 0.5f) * 2 - 375);
      Shade expected = BLACK;
      for (const Part& part : parts) {
        // The last part that contains the place wins, whatever its texture, which is the picture
        // that plain drawing in order would give.
        if (part.area.Contains(place)) expected = part.shade;
      }
      ASSERT_EQ(stage.At(x, y), expected) << x << ", " << y;
    }
  }
  // Strictly in order, three textures at random would change about 599 * 2 / 3, or 399, times, so
  // this asks for fewer calls than that.
  EXPECT_LT(renderer::LastFigures().drawCalls, 400);
}

// 28 cells of four areas each make 112 parts. The cells do not overlap, so the same layer of all
// cells can go out together, one call for each layer.
TEST(DrawOrder, ListRowsNeedFewDrawCalls) {
  Stage stage;
  const TexturePtr frames[] = {Stage::Plain(300, 90, WHITE), Stage::Plain(280, 60, WHITE)};
  for (int row = 0; row < 7; ++row) {
    for (int column = 0; column < 4; ++column) {
      const Rect area{static_cast<float>(column) * 320 - 650, static_cast<float>(row) * 100 - 360, 300, 90};
      Stage::AddArea(stage.canvas, area, BLUE, frames[0]);
      Stage::AddArea(stage.canvas, {area.x + 10, area.y + 10, 70, 70}, RED);
      Stage::AddArea(stage.canvas, {area.x + 90, area.y + 10, 200, 60}, GREEN, frames[1]);
      Stage::AddArea(stage.canvas, {area.x + 100, area.y + 20, 100, 40}, PALE);
    }
  }
  stage.Draw();
  EXPECT_LE(renderer::LastFigures().drawCalls, 4);
}

// The texture itself carries the shade, so the pixel read back tells which sprite is in front.
Ref<Sprite> AddSprite(Node* parent, Vec3 place, const Shade& shade) {
  const Ref<Node> node = Node::Create("Sprite", parent);
  node->SetPosition(place);
  const Ref<Sprite> sprite = node->Add<Sprite>();
  sprite->SetPicture(WholePicture(Stage::Plain(100, 100, ColorOf(shade))));
  return sprite;
}

// All stand in the middle of the screen; the last one drawn is seen.
TEST(DrawOrder, SortsByOrderQueueDistanceAndHierarchy) {
  Stage stage;
  const Ref<Node> world = Node::Create("World");
  const auto seen = [&] {
    stage.Draw();
    return stage.At(667, 375);
  };
  const Ref<Sprite> red = AddSprite(world, {0, 0, 10}, RED);
  const Ref<Sprite> green = AddSprite(world, {0, 0, 10}, GREEN);
  EXPECT_EQ(seen(), GREEN);  // hierarchy
  red->GetNode()->SetZ(9.9996f);
  EXPECT_EQ(seen(), GREEN);  // less than a thousandth does not count
  red->GetNode()->SetZ(9.99f);
  EXPECT_EQ(seen(), RED);  // nearer
  // The queue outweighs distance: red is still nearer but now lies behind. The sorting order two
  // lines down outweighs the queue in turn.
  green->OwnMaterial()->SetQueue(Material::BASE_QUEUE + 1);
  EXPECT_EQ(seen(), GREEN);
  red->SetSortingOrder(1);
  EXPECT_EQ(seen(), RED);

  // A group counts as one part: what is highest inside it does not reach above its own order.
  const Ref<Node> group = Node::Create("Group", world);
  group->Add<SortingGroup>();
  red->GetNode()->SetParent(group);
  green->GetNode()->SetParent(world);
  // Inside the group 50 has no rival, and outside it only the group's own order counts, so green
  // stays in front until the group is raised to 1.
  red->SetSortingOrder(50);
  EXPECT_EQ(seen(), GREEN);
  group->Get<SortingGroup>()->SetOrder(1);
  EXPECT_EQ(seen(), RED);
}

TEST(DrawOrder, SpritesInACanvasStandAmongItsPictures) {
  Stage stage;
  Stage::AddArea(stage.canvas, {-50, -50, 100, 100}, RED);
  const Ref<Sprite> sprite = AddSprite(stage.canvas, stage.canvas->Position(), GREEN);
  sprite->GetNode()->SetLocalScale(100);
  const Ref<Image> last = Stage::AddArea(stage.canvas, {-20, -20, 40, 40}, BLUE);
  stage.Draw();
  // 30 to the right of the middle lies outside the blue area, which reaches 20, and inside the red
  // one, which reaches 50; green there means that the sprite covers the red.
  EXPECT_EQ(stage.At(667 + 30, 375), GREEN);
  EXPECT_EQ(stage.At(667, 375), BLUE);
  // As the first child the blue area is drawn before the sprite, which then hides it.
  last->GetNode()->SetIndex(0);
  stage.Draw();
  EXPECT_EQ(stage.At(667, 375), GREEN);
}

TEST(DrawOrder, CamerasDrawTheirLayersByDepth) {
  Stage stage;
  const Ref<Node> upper = stage.AddCanvas(0);  // of equal depth: the later one is on top
  Stage::AddArea(stage.canvas, {-50, -50, 100, 100}, RED);
  const Ref<Image> green = Stage::AddArea(upper, {-50, -50, 100, 100}, GREEN);
  stage.Draw();
  EXPECT_EQ(stage.At(667, 375), GREEN);
  // Depth decides before the order of creation, so the earlier canvas comes out on top.
  stage.canvas->Get<Canvas>()->GetCamera()->SetDepth(0.5f);
  stage.Draw();
  EXPECT_EQ(stage.At(667, 375), RED);

  // With this camera now at the bottom, only the upper camera's mask decides whether green is
  // seen: a mask without the layer "Effect" leaves it out, and one with it brings it back.
  stage.canvas->Get<Canvas>()->GetCamera()->SetDepth(-1);
  green->GetNode()->SetLayer(layers::Number("Effect"));
  upper->Get<Canvas>()->GetCamera()->SetMask(layers::Bit(layers::DEFAULT));
  stage.Draw();
  EXPECT_EQ(stage.At(667, 375), RED);
  upper->Get<Canvas>()->GetCamera()->SetMask(layers::Bit(layers::Number("Effect")));
  stage.Draw();
  EXPECT_EQ(stage.At(667, 375), GREEN);
}

}  // namespace
}  // namespace engine
