/*
 * Swipes over three pages and checks where the content comes to rest, once for the vertical scroll
 * and once for the horizontal one. Make builds the view from a template and remembers its content
 * node; Swipe plays a whole gesture and then runs enough frames for the movement to end, so
 * positions can be compared exactly.
 */
#include "game/debug/cards/TestSkillRoadScroll.h"
#include "tests/engine/ui/Stage.h"

namespace game {
namespace {

// Three pages of 300, 10 apart.
class PagedScrollTest : public StageTest {
 protected:
  template <class Area>
  Ref<Area> Make(const char* area, const char* content, int columns) {
    const Ref<Node> view = Instantiate(ReadTemplate(Format(R"(
        <image name="Scroll" size="300 300">
          <{0} content="Content"/>
          <node name="Content" anchor="left top" pivot="0 1" {1}>
            <GridLayout cellSize="300 300" spacing="10 10" columns="{2}"/><node/><node/><node/>
          </node>
        </image>)",
                                                           area, content, columns),
                                                    "pages"),
                                       canvas);
    m_Content = view->Find("Content");
    return view->Get<Area>();
  }
  // `rests`: the finger stands still before it lifts.
  static void Swipe(Vec2 way, bool rests) {
    pointer::FeedDown(0, At({0, 0}));
    Run();
    for (const float share : {0.1f, 0.5f, 1.0f}) {
      pointer::FeedMove(0, At(way * share));
      Run();
    }
    // Standing still lets the speed of the finger die away, so the lift doesn't count as a flick.
    if (rests) Run(20);
    pointer::FeedUp(0, At(way));
    Run(120);
  }

  Ref<Node> m_Content;
};

// Pages lie 310 apart, so a slow pull of 100 falls back to 0 while a quick one turns the page.
// Page 9 is cut to the last, 2 × 310 = 620, and a flick there stays.
TEST_F(PagedScrollTest, AFlickTurnsTheVerticalOne) {
  const auto area =
      Make<TestSkillRoadScrollRect>(R"(TestSkillRoadScrollRect horizontal="false")", R"(size="300 920")", 1);
  Swipe({0, 100}, true);
  EXPECT_EQ(m_Content->AnchoredPosition().y, 0);
  Swipe({0, 100}, false);
  EXPECT_EQ(m_Content->AnchoredPosition().y, 310);
  area->SetScroll(9, false);
  EXPECT_EQ(m_Content->AnchoredPosition().y, 620);
  Swipe({0, 100}, false);
  EXPECT_EQ(area->GetPageIndex(), 2);
}

// Speed doesn't matter here: 100 is less than half of 310 and goes back, 200 is more and moves on.
TEST_F(PagedScrollTest, TheHorizontalOneSettlesOnTheNearestPage) {
  const auto area =
      Make<TestSkillRoadScrollHRect>(R"(TestSkillRoadScrollHRect vertical="false")", R"(size="920 300")", 3);
  Swipe({-100, 0}, false);
  EXPECT_EQ(area->GetPageIndex(), 0);
  Swipe({-200, 0}, true);
  EXPECT_EQ(m_Content->AnchoredPosition().x, -310);
  area->SetScroll(0, true);
  // Two frames are too few for the animated way back, so it must still be moving.
  Run(2);
  EXPECT_TRUE(area->CheckMove());
  Run(120);
  EXPECT_FALSE(area->CheckMove());
  EXPECT_EQ(m_Content->AnchoredPosition().x, 0);
}

}  // namespace
}  // namespace game
