// Helpers that stand on the engine: depths, points of the screen, fades.
#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "engine/host/Screen.h"
#include "engine/scene/Scenes.h"
#include "game/ui/TextExtensions.h"
#include "game/ui/UIHelper.h"
#include "game/util/ClassExtensions.h"
#include "game/util/Fades.h"
#include "game/util/Objects.h"
#include "game/util/Pictures.h"
#include "game/util/ScreenPoints.h"

namespace game {
namespace {

// The screen size and the scenes are global, so TearDown restores the design size and ends the
// scenes. Otherwise cameras left by one test would count in the depths of the next.
class ObjectsTest : public testing::Test {
 protected:
  void SetUp() override { clock::UseVirtual(0); }
  void TearDown() override {
    screen::SetSize(screen::DESIGN_WIDTH, screen::DESIGN_HEIGHT);
    scenes::End();
  }
  static Ref<Camera> AddCamera(float depth, std::string tag, Node* parent = nullptr) {
    const Ref<Node> node = Node::Create("Camera", parent);
    node->SetTag(std::move(tag));
    const Ref<Camera> camera = node->Add<Camera>();
    camera->SetDepth(depth);
    return camera;
  }
  // What `value` reads in each frame of the routine and after its end.
  static std::vector<float> Watch(Step step, float frame, const std::function<float()>& value) {
    std::vector<float> seen;
    HandRoutine routine(std::move(step));
    // The value is read before the frame's time advances, so the first entry shows the state at
    // the first pause. One more reading follows the end, which makes the list one longer than the
    // number of pauses.
    while (routine.Next()) {
      seen.push_back(value());
      clock::BeginFrame(frame);
    }
    seen.push_back(value());
    return seen;
  }
};

void ExpectNear(const std::vector<float>& seen, const std::vector<float>& expected) {
  // The sizes must agree before the loop, which indexes both lists. A failure leaves only this
  // helper, not the test that called it.
  ASSERT_EQ(seen.size(), expected.size());
  for (std::size_t i = 0; i < seen.size(); ++i) EXPECT_NEAR(seen[i], expected[i], 1e-4f) << "frame " << i;
}

TEST_F(ObjectsTest, NewScreensLieInFrontOfAllThatCount) {
  EXPECT_EQ(Util::LargestCameraDepth(), 1);
  const Ref<Node> screen = Node::Create("Screen");
  AddCamera(3, "", screen);
  AddCamera(7, "OutDepth", screen);
  AddCamera(5, "");
  // The result is one above the deepest camera that counts. The 7 is tagged OutDepth and ignored,
  // so 5 gives 6 here; below, only cameras under the screen count and 3 gives 4.
  EXPECT_EQ(Util::LargestCameraDepth(), 6);
  EXPECT_EQ(Util::LargestCameraDepth(*screen), 4);
}

TEST_F(ObjectsTest, DesignFitsAnyScreen) {
  screen::SetSize(2400, 1080);
  Rect view = Util::ScreenViewPort();
  // On a wide screen the design keeps the full height and takes 1920 of 2400 pixels, which leaves
  // a tenth on either side.
  EXPECT_NEAR(view.x, 0.1f, 0.001f);
  EXPECT_NEAR(view.width, 0.8f, 0.001f);
  EXPECT_EQ(view.height, 1);
  const Ref<Node> part = Node::Create("Part");
  EXPECT_EQ(Util::SetObjectScaleScreenRaito(*part), 1);

  screen::SetSize(1334, 1000);
  view = Util::ScreenViewPort();
  // This screen is too tall for the design: 750 of its 1000 pixels are used, with an eighth of the
  // height left above and below, and parts shrink by the same 0.75.
  EXPECT_NEAR(view.y, 0.125f, 0.001f);
  EXPECT_NEAR(view.height, 0.75f, 0.001f);
  EXPECT_NEAR(Util::SetObjectScaleScreenRaito(*part), 0.75f, 0.001f);
  // The top left corner is the origin and y falls below zero on the way down. The full 1000 pixels
  // of height map to 750 units.
  EXPECT_EQ(Util::GetScreenPosition2D({0, 1000}), Vec2(0, 0));
  EXPECT_EQ(Util::GetScreenPosition2D({1334, 0}), Vec2(1334, -750));
}

TEST_F(ObjectsTest, PivotMovesWithoutTheRectangle) {
  const Ref<Node> rect = Node::CreateWithRect("Rect");
  rect->SetSizeDelta({100, 40});
  rect->SetAnchoredPosition({10, 10});
  ClassExtensions::SetPivotWithKeepingPosition(*rect, 0, 1);
  // The pivot goes from the middle to the top left corner: half of 100 to the left gives 10 - 50 =
  // -40, half of 40 up gives 10 + 20 = 30.
  EXPECT_EQ(rect->AnchoredPosition(), Vec2(-40, 30));
}

TEST_F(ObjectsTest, FadesShowTheirShareFrameByFrame) {
  const Ref<Node> part = Node::CreateWithRect("Part");
  const Ref<CanvasGroup> group = part->Add<CanvasGroup>();
  const auto alpha = [&] { return group->Alpha(); };
  const auto scale = [&] { return part->LocalScale().x; };
  const auto place = [&] { return part->LocalPosition().x; };

  // At 0.1 seconds a frame, half a second means steps of 0.2. The first two readings are both 0,
  // so the fade moves only from the third on.
  ExpectNear(Watch(Util::UIFadeInAlpha(group, {}, 0.5f), 0.1f, alpha), {0, 0, 0.2f, 0.4f, 0.6f, 0.8f, 1});
  // Here the number is a speed, not a length: 2 means half a second, so the way from 1.2 to 1
  // takes five steps of 0.04.
  ExpectNear(Watch(Util::UIZoomIn(part, 2), 0.1f, scale), {1.2f, 1.16f, 1.12f, 1.08f, 1.04f, 1});
  // A late frame counts for a tenth of a second, so that the way is seen.
  ExpectNear(Watch(Util::UIFadeOut(group, part), 0.5f, place), {0, 24, 43, 0});
  EXPECT_EQ(group->Alpha(), 0);
  // Speed 2 at 0.2 seconds a frame adds 0.4 each time; the last step would reach 1.2 and is held
  // at 1.
  ExpectNear(Watch(UIHelper::CanvasGroupFadeIn(group, 2.f), 0.2f, alpha), {0, 0.4f, 0.8f, 1});

  Step fade = UIHelper::CanvasGroupFadeOut(group, 2.f);
  HandRoutine routine(std::move(fade));
  EXPECT_TRUE(routine.Next());
  // The part vanishes in the middle of the fade. The routine must notice and end at its next step.
  Destroy(part);
  EXPECT_FALSE(routine.Next());
}

TEST_F(ObjectsTest, TypedTextsKeepWholeSigns) {
  EXPECT_EQ(UIHelper::InputField_OnEndEdit("溫小路瓦", 3, true), "溫小路");
  // The limit counts UTF-16 units. The emoji takes two, which would make five, so it is dropped
  // whole instead of being cut in half.
  EXPECT_EQ(UIHelper::InputField_OnEndEdit("abc😀", 4, true), "abc");
  EXPECT_EQ(UIHelper::InputField_OnEndEdit("abcdef", 0, true), "abcdef");
}

TEST_F(ObjectsTest, LongTextsBecomeNarrow) {
  const Ref<Label> label = Node::CreateWithRect("Text")->Add<Label>();
  label->SetWraps(false);
  label->GetNode()->SetWidth(50);
  // The box is 50 wide, so its edges lie 25 from the middle. The position moves to the edge the
  // text is aligned to, and scaling then leaves that edge in place.
  for (const auto& [align, edge] :
       {std::pair{Align::END, 25.f}, {Align::MIDDLE, 0.f}, {Align::START, -25.f}}) {
    label->SetAlignX(align);
    TextExtensions::SetScaledText(*label, "晚安環線晚安環線");
    EXPECT_NEAR(label->GetNode()->LocalScale().x, 50 / label->PreferredWidth(), 1e-4f);
    EXPECT_EQ(label->GetNode()->AnchoredPosition().x, edge)
        << "it grows and shrinks about the edge that stays";
  }
  TextExtensions::SetScaledText(*label, "晚安");
  EXPECT_EQ(label->GetNode()->LocalScale().x, 1);
}

TEST_F(ObjectsTest, PicturesAreToldApartByTheirBytes) {
  std::string tga(18, '\0');
  // These header bytes give the kind of image, a width of 1 and a height of 2, so two pixels of
  // four bytes follow the 18-byte header.
  tga[2] = 2, tga[12] = 1, tga[14] = 2;
  tga += "\x01\x02\x03\xFF\x05\x06\x07\xFF";  // blue first, the lower row first
  const TexturePtr texture = Util::CreateTexture2D(tga);
  ASSERT_TRUE(texture);
  // Rows and colours are both turned round: the upper row, stored last as 5, 6, 7, comes first as
  // 7, 6, 5.
  const std::vector<std::uint8_t> expected = {7, 6, 5, 255, 3, 2, 1, 255};
  EXPECT_EQ(texture->Read().bytes, expected);

  EXPECT_FALSE(Util::CreateTexture2D(tga.substr(0, 20)));
  tga[2] = 10;  // packed
  EXPECT_FALSE(Util::CreateTexture2D(tga));
  const std::string png = EncodePng({1, 1, {1, 2, 3, 255}});
  EXPECT_TRUE(Util::CreateTexture2D(png));
  EXPECT_FALSE(Util::CreateTexture2D(png.substr(0, 20)));
}

}  // namespace
}  // namespace game
