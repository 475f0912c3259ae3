/*
 * Looks at effects that read what has already been drawn: blur, colour filter, glass and cameras
 * that draw into a texture. Cameras work in the order of their depth, so a test places an effect
 * between two canvases, or above both, by depth alone. The last tests cover drawing on demand and
 * a restart of the renderer.
 */
#include <gtest/gtest.h>

#include "engine/render/Renderer.h"
#include "engine/scene/Frame.h"
#include "tests/engine/render/Stage.h"

namespace engine {
namespace {

// A white half beside a black one: after a blur the step follows the bell curve's sum.
TEST(Passes, BlurHasItsDeviationAndLeavesUpperCamerasSharp) {
  for (const float size : {0.25f, 0.6f, 1.5f, 2.0f}) {
    Stage stage;
    Stage::AddArea(stage.canvas, {0, -400, 700, 800}, PALE);
    const Ref<Blur> blur = stage.canvas->Get<Canvas>()->GetCamera()->GetNode()->Add<Blur>();
    blur->SetSize(size);
    Stage::AddArea(stage.AddCanvas(1), {300, 100, 40, 40}, GREEN);
    stage.Draw();
    const float deviation = 6 * size;
    for (const float offset : {-1.5f, -0.7f, 0.0f, 0.7f, 1.5f}) {
      const int x = 667 + static_cast<int>(std::lround(offset * deviation));
      // The step lies between pixels 666 and 667, hence the half to reach a pixel's middle. With
      // size 1.5 the deviation is 9 pixels; offset 0.7 gives x = 673, exact = 6.5 / 9 = 0.72 and
      // an expected red of about 195.
      const float exact = (static_cast<float>(x - 667) + 0.5f) / deviation;
      const float expected = 255 * 0.5f * (1 + std::erf(exact / std::sqrt(2.0f)));
      EXPECT_NEAR(stage.At(x, 375).r, expected, 12) << size << " at " << offset;
    }
    // The green edge at 300 belongs to the upper camera, so no blur may carry it outwards or thin
    // it two pixels inside.
    EXPECT_EQ(stage.At(667 + 302, 375 + 102), GREEN);
    EXPECT_EQ(stage.At(667 + 298, 375 + 102), PALE);
    blur->SetEnabled(false);
    stage.Draw();
    EXPECT_EQ(stage.At(666, 375), BLACK);
  }
}

TEST(Passes, FiltersReachWhatHasBeenDrawnSoFar) {
  Stage stage;
  Stage::AddArea(stage.canvas, {-100, -50, 100, 100}, RED);
  const Ref<Node> figures = stage.AddCanvas(2);
  Stage::AddArea(figures, {0, -50, 100, 100}, RED);
  const Ref<Node> between = Node::Create("Filter");
  between->Add<Camera>()->SetDepth(1);
  const Ref<ColorFilter> filter = between->Add<ColorFilter>();
  stage.Draw();
  // The filter's default kind makes red a grey of about 0.3 * 255 = 76. The canvas at depth 2 is
  // drawn later and stays red.
  EXPECT_EQ(stage.At(667 - 50, 375), (Shade{76, 76, 76}));
  EXPECT_EQ(stage.At(667 + 50, 375), RED);
  filter->SetKind(ColorFilter::Kind::NEGATIVE);
  // Above both canvases the filter reaches the second figure too, and the empty ground turns from
  // black to white.
  between->Get<Camera>()->SetDepth(3);
  stage.Draw();
  EXPECT_EQ(stage.At(667 + 50, 375), (Shade{0, 255, 255}));
  EXPECT_EQ(stage.At(667 + 200, 375), PALE);
}

TEST(Passes, GlassShowsWhatLiesBehindItOnly) {
  Stage stage;
  Stage::AddArea(stage.canvas, {0, -100, 100, 200}, PALE);
  const Ref<Node> node = Node::CreateWithRect("Glass", stage.canvas);
  const Ref<Glass> glass = node->Add<Glass>();
  glass->SetFactor(2);
  // A later sibling of the glass is drawn after it and therefore stays sharp.
  Stage::AddArea(stage.canvas, {-30, -30, 20, 20}, RED);
  stage.Draw();
  EXPECT_NEAR(stage.At(667, 375).r, 130, 12);
  EXPECT_EQ(stage.At(667 - 20, 375 - 20), RED);
  EXPECT_EQ(stage.At(667 - 1, 375 + 60), BLACK);  // beside the glass
  glass->SetFactor(0);
  stage.Draw();
  EXPECT_EQ(stage.At(666, 375), BLACK);
  EXPECT_EQ(stage.At(667, 375), PALE);
}

// A half transparent figure looks the same drawn at once and drawn through a texture.
TEST(Passes, TexturesCanBeDrawnIntoWithoutDarkRims) {
  Stage stage;
  Stage::AddArea(stage.canvas, {-400, -200, 800, 400}, {40, 90, 200});
  const Color half{1, 0.5f, 0.2f, 0.5f};
  Stage::AddArea(stage.canvas, {-300, -50, 100, 100}, PALE, Stage::Plain(300, 300, half));

  // As large as the screen, so that one pixel of the texture becomes one on the screen and both
  // figures can be compared directly.
  const RenderTexturePtr texture = RenderTexture::Create(1334, 750);
  const Ref<Node> through = stage.AddCanvas(5);
  through->Get<Canvas>()->GetCamera()->SetTarget(texture);
  Stage::AddArea(through, {-300, -50, 100, 100}, PALE, Stage::Plain(300, 300, half));
  const Ref<Node> shown = Node::CreateWithRect("Shown", stage.canvas);
  shown->SetSizeDelta({1334, 750});
  // Moves the figure in the texture from -250 to 150, beside the one drawn directly.
  shown->SetAnchoredX(400);
  shown->Add<RawImage>()->SetTexture(texture);
  // One frame must be enough, although the camera that fills the texture has the greater depth.
  stage.Draw();
  EXPECT_EQ(stage.At(667 + 150, 375), stage.At(667 - 250, 375));
  EXPECT_EQ(stage.At(667 + 300, 375), (Shade{40, 90, 200}));

  const Pixels read = texture->Read();
  const std::size_t place = (static_cast<std::size_t>(375) * 1334 + 667 - 250) * 4;
  // Colours come back undimmed by their alpha: red is 255 at half opacity, not 128. The corner
  // that nothing touched stays clear.
  EXPECT_NEAR(read.bytes[place], 255, 3);
  EXPECT_NEAR(read.bytes[place + 3], 128, 2);
  EXPECT_EQ(read.bytes[3], 0);
}

TEST(Passes, AFrameIsDrawnWhenSomebodyReadsIt) {
  Stage stage;
  const Ref<Image> area = Stage::AddArea(stage.canvas, {-50, -50, 100, 100}, RED);
  // The frame itself now paints nothing, so the picture has to come from the reading in
  // Stage::Draw. The second round shows that an older picture is not handed out again.
  frame::SetDrawing(false);
  stage.Draw();
  EXPECT_EQ(stage.At(667, 375), RED);
  Destroy(area->GetNode());
  stage.Draw();
  EXPECT_EQ(stage.At(667, 375), BLACK);
}

TEST(Passes, PicturesOutliveTheGraphicsCard) {
  Stage stage;
  const Ref<Image> large =
      Stage::AddArea(stage.canvas, {0, 0, 100, 100}, PALE, Stage::Plain(400, 300, ColorOf(RED)));
  // Uses the white texture that AddArea shares among tests, which has to survive the restart as
  // well.
  Stage::AddArea(stage.canvas, {-100, 0, 100, 100}, GREEN);
  stage.Draw();
  EXPECT_EQ(large->GetPicture()->texture->Read().bytes[0], 255);  // only the card has it by now
  renderer::Stop();
  ASSERT_TRUE(renderer::Start());
  stage.Draw();
  EXPECT_EQ(stage.At(667 + 50, 375 + 50), RED);
  EXPECT_EQ(stage.At(667 - 50, 375 + 50), GREEN);
}

}  // namespace
}  // namespace engine
