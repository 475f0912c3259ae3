/*
 * Measures labels and reads back the pixels they leave on a drawn stage. Measurements are asked
 * for straight after a change, without a draw, while pixels show a change only after the next
 * Draw. Pixel places count from the centre of the 1334 by 750 picture, at 667 and 375, where these
 * labels stand unless moved.
 */
#include <gtest/gtest.h>

#include "engine/base/Text.h"
#include "engine/render/ColorPages.h"
#include "engine/ui/Label.h"
#include "tests/engine/render/Stage.h"

namespace engine {
namespace {

// Both alignments centre the text on its node, so the place of each sign follows from the font
// size and the number of signs.
Ref<Label> AddLabel(Node* parent, std::string_view text, float size = 34) {
  const Ref<Node> node = Node::CreateWithRect("Label", parent);
  node->SetSizeDelta({400, 100});
  const Ref<Label> label = node->Add<Label>();
  label->SetText(text);
  label->SetFontSize(size);
  label->SetAlignX(Align::MIDDLE);
  label->SetAlignY(Align::MIDDLE);
  return label;
}

// How much light a part of the picture holds, in white pixels.
double Light(const Stage& stage, const Rect& area) {
  double sum = 0;
  for (int y = static_cast<int>(area.y); y < static_cast<int>(area.y + area.height); ++y) {
    for (int x = static_cast<int>(area.x); x < static_cast<int>(area.x + area.width); ++x)
      sum += stage.At(x, y).g;
  }
  return sum / 255;
}
constexpr Rect ALL{0, 0, 1334, 750};

TEST(Labels, MeasureAtOnceAlsoWhenHidden) {
  Stage stage;
  const Ref<Label> label = AddLabel(stage.canvas, "", 20);
  label->GetNode()->SetActive(false);
  label->GetNode()->SetLocalScale(0.5f);
  label->GetNode()->SetWidth(100);
  // Seven signs of 20 make 140 in one row. A width of 100 holds five of them, hence two lines; a
  // width of 45 holds two, hence four lines and twice the height. The scale of 0.5 plays no part.
  label->SetText("晚安環線回家路");
  EXPECT_FLOAT_EQ(label->PreferredWidth(), 140);
  EXPECT_EQ(label->LineCount(), 2);
  const float two = label->PreferredHeight();
  label->GetNode()->SetWidth(45);
  EXPECT_FLOAT_EQ(label->PreferredHeight(), two * 2);
  EXPECT_EQ(label->Marks().size(), 7u);
  EXPECT_EQ(label->Marks()[2].line, 1);
}

TEST(Labels, ReplaceColoursByTagsAndKeepTheirAlpha) {
  Stage stage;
  const Ref<Label> label = AddLabel(stage.canvas, "<color=#FF0000>■</color>■", 60);
  label->SetColor(ColorOf(GREEN));
  stage.Draw();
  EXPECT_EQ(stage.At(667 - 30, 375), RED);
  EXPECT_EQ(stage.At(667 + 30, 375), GREEN);
  label->SetAlpha(0.5f);
  stage.Draw();
  // Half of 255 over black rounds to 128. The label's alpha also reaches the square whose colour
  // comes from a tag.
  EXPECT_EQ(stage.At(667 - 30, 375), (Shade{128, 0, 0}));
  EXPECT_EQ(stage.At(667 + 30, 375), (Shade{0, 128, 0}));
}

class Mover : public Component, public MeshEffect {
 public:
  void ChangeMesh(std::vector<Vertex>& vertices) override {
    seen = vertices;
    // With six vertices a unit, 12 to 17 belong to the third unit, the square.
    for (std::size_t i = 12; i < 18 && i < vertices.size(); ++i) vertices[i].position.x += 200;
  }
  std::vector<Vertex> seen;
};

TEST(Labels, EffectsSeeSixVerticesAUnitAndMoveSignsWithTheirOutline) {
  Stage stage;
  const Ref<Label> label = AddLabel(stage.canvas, "一\u2001■\n二", 40);
  label->SetOutline(8, ColorOf(GREEN));
  label->SetColor(ColorOf(RED));
  const Ref<Mover> mover = label->GetNode()->Add<Mover>();
  stage.Draw();
  ASSERT_EQ(mover->seen.size(), 5u * 6);
  const Vertex* blank = &mover->seen[6];  // at its pen, on the baseline
  EXPECT_EQ(blank[0].position, blank[3].position);
  EXPECT_NEAR(blank[0].position.x, -20, 1);
  EXPECT_NEAR(blank[0].position.y, label->Marks()[1].baseline, 1);
  const Vertex* sign = &mover->seen[12];
  EXPECT_LT(sign[0].position.x, sign[1].position.x);
  EXPECT_GT(sign[0].position.y, sign[2].position.y);
  EXPECT_EQ(sign[2].position, sign[3].position);
  // The first line is three signs of 40, so the square's centre lies 40 right of the middle, and
  // 240 after the shift. The outline must have moved along, and the old place must be empty.
  const int y = 375 + static_cast<int>(label->Marks()[2].baseline + 15);
  EXPECT_EQ(stage.At(667 + 240, y), RED);
  EXPECT_EQ(stage.At(667 + 240 - 19, y), GREEN);
  EXPECT_EQ(stage.At(667 + 40, y), BLACK);
}

// Texts are as sharp at any place and scale of the canvas: no pixel of a square is half lit.
TEST(Labels, StandOnWholePixels) {
  Stage stage;
  const Ref<Label> label = AddLabel(stage.canvas, "一", 26);
  stage.Draw();
  const double light = Light(stage, ALL);
  std::vector<std::uint8_t> still = stage.Picture().bytes;
  label->GetNode()->SetAnchoredPosition({0.3f, -0.4f});
  stage.Draw();
  EXPECT_EQ(stage.Picture().bytes, still);
  label->GetNode()->SetLocalScale(2);
  stage.Draw();
  EXPECT_NEAR(Light(stage, ALL), light * 4, light * 0.3);
}

TEST(Labels, KeepTheirSignsWhileThePagesAreFilledAnew) {
  Stage stage;
  const Ref<Label> label = AddLabel(stage.canvas, "晚安環線");
  stage.Draw();
  const std::vector<std::uint8_t> before = stage.Picture().bytes;
  const Ref<Label> many = AddLabel(stage.canvas, "");
  many->GetNode()->SetSizeDelta({1300, 700});
  const int pagesBefore = pages::Count();
  // 52 rounds bring 3120 different signs, of which 60 are shown at a time. Nobody touches the
  // first label meanwhile, so its signs must still be right without another SetText.
  for (char32_t sign = 0x4E00; sign < 0x5A00; sign += 60) {
    std::string text;
    for (char32_t i = 0; i < 60; ++i) AppendCharacter(text, sign + i);
    many->SetText(text);
    many->SetFontSize(90);
    stage.Draw();
  }
  Destroy(many->GetNode());
  stage.Draw();
  EXPECT_EQ(stage.Picture().bytes, before);
  EXPECT_LE(pages::Count(), pagesBefore + 3);
}

}  // namespace
}  // namespace engine
