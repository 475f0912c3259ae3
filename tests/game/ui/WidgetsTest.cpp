/*
 * Tries out the small widgets that draw numbers, bonuses, bars and texts. Each test builds its
 * widget from a short template under the canvas, sets a value and reads the nodes beneath: which
 * are active, how wide or how opaque they are, and where they stand. Those that move are watched
 * over a number of frames, so these tests depend on how far Run takes the clock.
 */
#include "engine/base/Clock.h"
#include "engine/render/Texture.h"
#include "engine/scene/Template.h"
#include "game/ui/EmojiText.h"
#include "game/ui/Gauge.h"
#include "game/ui/IconBonusValue.h"
#include "game/ui/ImageControl.h"
#include "game/ui/Marquee.h"
#include "tests/engine/ui/Stage.h"

namespace game {
namespace {

class WidgetsTest : public StageTest {
 protected:
  Ref<Node> Make(const char* xml) { return Instantiate(ReadTemplate(xml, "widget"), canvas); }
};

TEST_F(WidgetsTest, NumbersOfPictures) {
  const Ref<Node> node = Make(R"(<node name="Number" size="300 50"><ImageNumber/>
      <image name="1"><ImageControl/></image><image name="2"><ImageControl/></image>
      <image name="3"><ImageControl/></image><image name="4"><ImageControl/></image></node>)");
  const Ref<ImageNumber> number = node->Get<ImageNumber>();
  // One picture for each digit, so that the index of a digit has a sprite to point to.
  for (const Ref<ImageControl>& place : number->m_Images) place->m_Sprites.resize(10);
  struct Case {
    ImageNumber::Mode mode;
    int number;
    const char* shown;  // from the left, a blank for a hidden place
  };
  using Mode = ImageNumber::Mode;
  // 12345 has more digits than there are places and loses the highest one. 0 still shows one digit
  // where leading zeros are left out.
  for (const Case& one :
       {Case{Mode::RIGHT_ZERO, 7, "0007"}, Case{Mode::RIGHT_SPACE, 7, "   7"},
        Case{Mode::RIGHT_SPACE, 0, "   0"}, Case{Mode::LEFT, 7, "7   "}, Case{Mode::LEFT, 120, "120 "},
        Case{Mode::RIGHT_SPACE, 12345, "2345"}, Case{Mode::CENTER, 123, " 123"}}) {
    number->mode = one.mode;
    number->SetNumber(one.number);
    std::string shown;
    // The first picture is the rightmost place, so each further one is put in front.
    for (const Ref<ImageControl>& place : number->m_Images)
      shown.insert(0, place->GetNode()->Active() ? std::to_string(place->m_Index) : " ");
    EXPECT_EQ(shown, one.shown);
  }
  // Left from the last case, 123 in the middle: the digits are 30 apart, with the 3 at 30 and the
  // 1 at -30.
  EXPECT_EQ(number->m_Images[0]->GetNode()->LocalPosition().x, 30);
  EXPECT_EQ(number->m_Images[2]->GetNode()->LocalPosition().x, -30);
}

TEST_F(WidgetsTest, BonusesTakeTurns) {
  // Virtual time starts at 0, so the seconds below count from the beginning of the test.
  clock::UseVirtual(0);
  const Ref<Node> node = Make(R"(<node name="Bonus" size="80 30"><IconBonusValue/>
      <node name="SpecialAttack"><node name="Value"><text name="Text1"/></node></node>
      <node name="DropPlus"><node name="Value"><text name="Text1"/></node></node>
      <node name="CoinUp"><node name="Value"><text name="Text1"/></node></node></node>)");
  const Ref<IconBonusValue> bonus = node->Get<IconBonusValue>();
  const auto alphas = [&node] {
    std::vector<int> percent;
    for (const char* name : {"SpecialAttack", "DropPlus", "CoinUp"})
      percent.push_back(RoundToInt(100 * node->Find<CanvasGroup>(name)->Alpha()));
    return percent;
  };
  // Runs frames until the time is reached. The 0.01 keeps small errors in the sum of the frames
  // from costing one frame more.
  const auto at = [](double seconds) {
    while (clock::GameSeconds() < seconds - 0.01) Run();
  };
  using Alphas = std::vector<int>;
  using Type = IconBonusValue::BonusType;
  bonus->SetValue(Type::DropPlus, 5);
  EXPECT_EQ(alphas(), (Alphas{0, 100, 0}));
  EXPECT_EQ(node->Find<Label>("DropPlus/Value/Text1")->Text(), "+5");
  // A value of 0 takes a bonus out of the turns, so DropPlus stays invisible from here on. The
  // other two change places: one alone at 1 second, both half visible at 2, the other alone at 3.
  bonus->SetValue(Type::DropPlus, 0);
  bonus->SetValue(Type::SpecialAttack, 10);
  bonus->SetValue(Type::CoinUp, 20);
  at(1);
  EXPECT_EQ(alphas(), (Alphas{100, 0, 0}));
  at(2);
  EXPECT_EQ(alphas(), (Alphas{50, 0, 50}));
  at(3);
  EXPECT_EQ(alphas(), (Alphas{0, 0, 100}));
  bonus->SetValue(Type::CoinUp, 0);
  // With one bonus left there is nothing to take turns with, and it is fully visible at once,
  // without a frame in between.
  EXPECT_EQ(alphas(), (Alphas{100, 0, 0}));
}

TEST_F(WidgetsTest, GaugesRunToTheirValue) {
  const Ref<Node> node = Make(R"(<node name="Room" size="200 20"><Gauge fill="Fill"/>
      <node name="Fill" size="0 20"/></node>)");
  const Ref<Gauge> gauge = node->Get<Gauge>();
  const auto width = [&node] { return node->Find("Fill")->Width(); };
  // SetValue takes effect at once: half of the room's 200 is 100. RunTo needs frames; after 3 it
  // is on its way, and after 15 it has arrived.
  gauge->SetValue(0.5f);
  EXPECT_EQ(width(), 100);
  gauge->RunTo(1);
  Run(3);
  EXPECT_GT(width(), 100);
  EXPECT_LT(width(), 200);
  Run(12);
  EXPECT_EQ(width(), 200);
}

TEST_F(WidgetsTest, LongTextsRun) {
  const Ref<Node> node = Make(R"(<text name="News" size="200 30" fontSize="20">短</text>)");
  const Ref<Marquee> news = node->Add<Marquee>();
  const auto place = [&node] { return node->Child(0)->AnchoredPosition().x; };
  // One letter of 20 fits into 200, so it must not move however long one waits.
  Run(60);
  EXPECT_EQ(place(), 0);
  news->SetTexts("末班公車的號碼一直是三十三，司機不知道為什麼，乘客也不知道。");
  // A long text stands still at first, so that its beginning can be read, and still does so after
  // 28 frames. After 90 it has gone about 240, nearly 4 a frame, and the tolerance of 8 covers
  // about two frames.
  Run(28);
  EXPECT_EQ(place(), 0);
  Run(62);
  EXPECT_NEAR(place(), -240, 8);
  // The next pass follows five letters behind.
  EXPECT_NEAR(node->Child(1)->AnchoredPosition().x - place() - node->Child(0)->Width(), 100, 0.01f);
  // The text is the same as before, but with true the run starts again from the beginning.
  news->SetTexts(news->text(), true);
  EXPECT_EQ(place(), 0);
}

TEST_F(WidgetsTest, PicturesInTexts) {
  const Ref<Node> node = Make(R"(<text name="Mail" size="600 30" fontSize="20"><EmojiText/></text>)");
  const Ref<EmojiText> mail = node->Get<EmojiText>();
  mail->SetText("晚安Ψ001！Ψ999Ψ");
  Run();
  // The sign with 001 has become a single character that holds the picture's place. The one with
  // 999 and the lone sign at the end stay as they were written, so there is one picture.
  EXPECT_EQ(node->Get<Label>()->Text(), "晚安\u2001！Ψ999Ψ");
  ASSERT_EQ(node->ChildCount(), 1);
  // The text begins at the left edge, -300, and two letters of 20 stand before the picture.
  EXPECT_NEAR(node->Child(0)->LocalPosition().x, -300 + 40, 1);
  mail->SetText("晚安");
  Run();
  // The picture's node is kept and hidden when the new text has no use for it.
  EXPECT_FALSE(node->Child(0)->Active());
}

}  // namespace
}  // namespace game
