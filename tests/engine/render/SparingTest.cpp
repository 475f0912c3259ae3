// Pixels that need not be painted, and the picture that must be right all the same.
#include <gtest/gtest.h>

#include "engine/render/Collage.h"
#include "engine/render/Renderer.h"
#include "engine/skeleton/SkeletonFigure.h"
#include "tests/engine/render/Stage.h"

namespace engine {
namespace {

constexpr Rect SCREEN{-667, -375, 1334, 750};

// Counting starts once the stage stands, since members are built before the constructor's body,
// and ends before the stage is taken down.
class Sparing : public testing::Test {
 protected:
  Sparing() { renderer::CountPixels(true); }
  ~Sparing() override { renderer::CountPixels(false); }

  // Draws a frame of its own and tells how many screens' worth of pixels it painted; 1 means the
  // whole screen once. After an earlier Draw it therefore measures the second frame, in which kept
  // pictures can pay off.
  double ScreensFilled() {
    stage.Draw();
    return renderer::LastFigures().screensFilled;
  }

  Stage stage;
};

TEST_F(Sparing, LeavesOutOnlyWhatIsWhollyCovered) {
  Stage::AddArea(stage.canvas, SCREEN, RED);
  const Ref<Node> front = stage.AddCanvas(1);
  const Ref<Image> cover = Stage::AddArea(front, SCREEN, GREEN);
  Stage::AddArea(front, SCREEN, PALE, Stage::Plain(8, 8, {0, 0, 0, 0}));
  // Three layers fill the screen, but only green is painted: red is hidden below it and the top
  // one is wholly clear.
  EXPECT_NEAR(ScreensFilled(), 1, 0.01);
  EXPECT_EQ(stage.At(0, 0), GREEN);

  const MaterialPtr material = cover->OwnMaterial();
  EXPECT_NEAR(ScreensFilled(), 1, 0.01) << "one that changes nothing";
  // Half clear through its material, the cover hides nothing any more, so red has to be painted
  // and shine through. The image's own colour must have the same effect below.
  material->Set("_Color", Vec4(1, 1, 1, 0.5f));
  stage.Draw();
  EXPECT_EQ(stage.At(0, 0), (Shade{127, 127, 0}));
  cover->SetMaterial(nullptr);

  cover->SetColor({0, 1, 0, 0.5f});
  stage.Draw();
  EXPECT_EQ(stage.At(0, 0), (Shade{127, 127, 0}));

  cover->SetColor(ColorOf(GREEN));
  // One unit to the right uncovers the leftmost column, which is enough to need the red again.
  cover->GetNode()->SetAnchoredX(cover->GetNode()->AnchoredPosition().x + 1);
  stage.Draw();
  EXPECT_EQ(stage.At(0, 0), RED);
}

TEST_F(Sparing, KeepsTheBlurredPictureUntilSomethingBehindChanges) {
  const TexturePtr texture = Stage::Plain(300, 300, ColorOf(RED));
  const Ref<Image> behind = Stage::AddArea(stage.canvas, SCREEN, PALE, texture);
  const Ref<Blur> blur = stage.canvas->Get<Canvas>()->GetCamera()->GetNode()->Add<Blur>();
  stage.Draw();
  // The first frame made the blurred picture; this one only puts it on the screen.
  EXPECT_NEAR(ScreensFilled(), 1, 0.01);
  EXPECT_EQ(stage.At(600, 300), RED);

  // The image and its texture object stay the same and only the pixels change, which must count as
  // a change behind the blur too.
  texture->Update(Stage::Plain(300, 300, WHITE)->Read());
  stage.Draw();
  EXPECT_EQ(stage.At(600, 300), PALE);
  behind->SetColor(ColorOf(BLUE));
  stage.Draw();
  EXPECT_EQ(stage.At(600, 300), BLUE);
  for (const bool isOpen : {false, true}) {  // a window closes and opens again
    blur->SetEnabled(isOpen);
    stage.Draw();
    EXPECT_EQ(stage.At(600, 300), BLUE);
  }
}

TEST_F(Sparing, KeepsWhatLiesBehindGlassOverTheWholeScreen) {
  Stage::AddArea(stage.canvas, {0, -375, 667, 750}, RED);
  const Ref<Node> veil = Node::CreateWithRect("Veil", stage.canvas);
  veil->SetSizeDelta(SCREEN.Size());
  veil->Add<Glass>();
  Stage::AddArea(stage.canvas, {0, 0, 40, 40}, GREEN);
  stage.Draw();
  // The green square adds 1,600 of 1,000,500 pixels, well within the tolerance.
  EXPECT_NEAR(ScreensFilled(), 1, 0.01);
  EXPECT_NEAR(stage.At(667, 100).r, 128, 40);
  EXPECT_EQ(stage.At(667, 380), GREEN);
}

TEST_F(Sparing, PaintsNoClearMarginsOfFiguresWhichStaySmooth) {
  const SkeletonDataPtr data = ReadSkeleton(R"(<skeleton>
    <sheet name="sheet" size="600 300"/>
    <bone name="root"/>
    <slot name="clear" bone="root"><region name="clear" sheet="sheet" area="0 0 300 300"/></slot>
    <slot name="fence" bone="root"><region name="fence" sheet="sheet" area="300 0 300 300"/></slot>
  </skeleton>)",
                                            "figure");
  Pixels sheet{600, 300, std::vector<std::uint8_t>(600 * 300 * 4)};
  for (int y = 100; y < 200; ++y) {
    // Only a square of 100 by 100 in the middle of the right region has anything in it, and there
    // every other column is clear.
    for (int x = 400; x < 500; x += 2) std::fill_n(&sheet.bytes[(y * 600 + x) * 4], 4, std::uint8_t{255});
  }
  data->sheets[0].texture = Texture::Create(sheet);
  const Ref<Node> node = Node::Create("Figure");
  node->SetPosition({0, 0, 10});
  node->SetLocalScale(0.4f);
  node->Add<SkeletonFigure>()->SetData(data);
  // At 0.4 the fence is 40 by 40 pixels, or 0.0016 screens, and a rim of about one pixel makes it
  // 0.0018. A whole region would cost 120 by 120, or 0.0144.
  EXPECT_NEAR(ScreensFilled(), 0.0018, 0.0002);
  // About 2.5 columns share a pixel, so white and clear must mix to an even grey.
  for (int x = 667 - 15; x < 667 + 15; ++x) EXPECT_NEAR(stage.At(x, 375).r, 128, 8) << x;
}

TEST_F(Sparing, PaintsSpritesOnlyInsideTheirMask) {
  const Ref<Node> mask = Node::Create("Mask"), node = Node::Create("Sprite");
  mask->Add<SpriteMask>()->SetPicture(WholePicture(Stage::Plain(100, 100, WHITE)));
  const Ref<Sprite> sprite = node->Add<Sprite>();
  sprite->SetPicture(WholePicture(Stage::Plain(600, 600, ColorOf(RED))));
  sprite->SetMaskInteraction(MaskInteraction::INSIDE);
  for (const Ref<Node>& one : {mask, node}) one->SetPosition({0, 0, 10});
  // The mask's 100 by 100 pixels are 0.01 screens; the whole sprite would be 0.36.
  EXPECT_NEAR(ScreensFilled(), 0.01, 0.002);
  EXPECT_EQ(stage.At(667 + 48, 375 + 48), RED);
  EXPECT_EQ(stage.At(667 + 52, 375), BLACK);
}

TEST_F(Sparing, PaintsACollageAgainOnlyWhereItChanges) {
  Collage collage(1334, 700, 50);
  collage.Set(0, Stage::Plain(300, 300, ColorOf(RED)), {400, 0, 400, 300});
  collage.Set(1, Stage::Plain(20, 10, ColorOf(GREEN)), {500, 200, 20, 10});
  Stage::AddArea(stage.canvas, SCREEN, PALE, collage.GetTexture());
  stage.Draw();
  // The collage starts 50 pixels above the screen's lower edge, so the green picture at 200 shows
  // from 250 to 260, over the red one with the lower number.
  EXPECT_EQ(stage.At(510, 255), GREEN);
  EXPECT_EQ(stage.At(510, 265), RED);
  EXPECT_EQ(stage.At(510, 5), RED);  // its lowest line goes on
  EXPECT_EQ(stage.At(395, 100), BLACK);

  // No texture empties the place. The red picture covers 0.12 screens, so the limit allows
  // painting it again but not the whole collage.
  collage.Set(1, nullptr, {});
  EXPECT_LT(ScreensFilled(), 0.15);
  EXPECT_EQ(stage.At(510, 255), RED);
}

}  // namespace
}  // namespace engine
