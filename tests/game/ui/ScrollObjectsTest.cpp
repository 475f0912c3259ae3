// The lists that code builds, and those that come to rest on an entry.
#include <map>

#include "engine/ui/Label.h"
#include "game/quest/map/SnapScroll.h"
#include "game/ui/FlexibleScrollView.h"
#include "game/ui/NumberScroll.h"
#include "game/ui/SavingScrollObject.h"
#include "game/ui/SlideArea.h"
#include "game/util/Clocks.h"
#include "tests/engine/ui/Stage.h"

namespace game {
namespace {

class ScrollObjectsTest : public StageTest {
 protected:
  // resting is the number of frames the finger stays at its end before it lets go. With enough of
  // them the list stays where it was dragged instead of gliding on.
  static void Swipe(Vec2 way, int resting = 0) {
    pointer::FeedDown(0, At({0, 0}));
    Run();
    for (int step = 1; step <= 5; ++step) {
      pointer::FeedMove(0, At(way * (static_cast<float>(step) / 5)));
      Run();
    }
    Run(resting);
    pointer::FeedUp(0, At(way));
    Run();
  }
};

// Six rows of 80, 20 apart, in a view of 400.
TEST_F(ScrollObjectsTest, AFewRowsServeAllEntries) {
  // Filled by the callbacks that the rows are added with: the index is the row, the count the
  // entry it now shows.
  std::map<int, int> entries;  // by row
  SavingScrollObject list(canvas, 300, 400);
  list.Position(517, -175).Padding(0, 10).Spacing(20);
  std::vector<Ref<Node>> rows;
  for (int i = 0; i < 6; ++i) {
    rows.push_back(AddPlate(nullptr, {0, 0}, {1, 1}));
    list.AddObject(rows.back(), 300, 80, [&entries](int index, int count) { entries[index] = count; });
  }
  // Gives the place of each entry that has an active row. Two rows with the same entry would fall
  // together here and be missed in the comparison.
  const auto shown = [&] {
    std::map<int, float> places;
    for (int i = 0; i < 6; ++i) {
      if (rows[static_cast<std::size_t>(i)]->Active())
        places[entries[i]] = rows[static_cast<std::size_t>(i)]->AnchoredPosition().y;
    }
    return places;
  };
  using Places = std::map<int, float>;

  // Three entries for six rows: the other rows must be hidden. Entry n lies at 10 + n * (80 + 20),
  // and with 10 at both ends the content is 10 + 3 * 80 + 2 * 20 + 10 = 300 long.
  list.ObjectCommit(3, true);
  Run();
  EXPECT_EQ(shown(), (Places{{0, -10}, {1, -110}, {2, -210}}));
  EXPECT_EQ(list.ContentSize().y, 300);

  list.Resize(50, 1);
  EXPECT_EQ(list.ContentSize().y, 5000);
  Swipe({0, 330}, 30);
  EXPECT_EQ(list.ContentPosition().y, 330);  // from the very first pixel
  // The view now reaches from 330 to 730. Entry 3 begins at 310 and entry 7 at 710, so both are
  // partly in it. Entry 2 ends at 290 and is out of sight, but the sixth row still holds it.
  EXPECT_EQ(shown(), (Places{{2, -210}, {3, -310}, {4, -410}, {5, -510}, {6, -610}, {7, -710}}));
  // 0 is the far end, where the last of the 50 entries must be reached.
  list.NormalizedPosition(0);
  Run();
  EXPECT_EQ(shown().rbegin()->first, 49);

  list.Release();
  Run();
  EXPECT_FALSE(canvas->Find("Scroll"));
}

// Here each row has its own height and keeps its entry; scrolling just switches rows on and off.
// The third begins at 5 + 100 + 20 + 50 + 20 = 195, and the content is 5 + 230 + 40 + 5 = 280
// long.
TEST_F(ScrollObjectsTest, RowsOfTheirOwnSizesStay) {
  SavingScrollObject2 list(canvas, 300, 100);
  list.Padding(0, 5).Spacing(20);
  std::vector<Ref<Node>> rows;
  for (const float height : {100.0f, 50.0f, 80.0f}) {
    rows.push_back(AddPlate(nullptr, {0, 0}, {1, 1}));
    list.AddObject(rows.back(), 300, height, {});
  }
  list.ObjectCommit(3, true);
  EXPECT_EQ(rows[2]->AnchoredPosition().y, -195);
  EXPECT_EQ(list.ContentSize().y, 280);
  struct Case {
    float scrolled;
    std::string shown;
  };
  // The marks stand for the three rows. The second begins at 125, so in a view of 100 it is on
  // from 25. The first ends at 105 but counts with its gap of 20, so it is still on at 125 and off
  // at 126.
  for (const Case& one : {Case{0, "100"}, Case{25, "110"}, Case{125, "111"}, Case{126, "011"}}) {
    list.SetContentPosition(0, one.scrolled);
    Run();
    std::string shown;
    for (const Ref<Node>& row : rows) shown += row->Active() ? '1' : '0';
    EXPECT_EQ(shown, one.shown) << one.scrolled;
  }
}

TEST_F(ScrollObjectsTest, RestsOnAnEntry) {
  const Ref<Node> view = AddPlate(canvas, {0, 0}, {300, 300});
  const Ref<Node> content = AddPart(view, {0, 0}, {300, 700});
  const Ref<ScrollRectEx> list = view->Add<ScrollRectEx>();
  list->SetContent(content);
  list->SetNodeNum(7);  // five entries of 100, and half a view at either end
  list->InitScrollRectEx(1);
  Run();
  // The content can move by 700 - 300 = 400, which is four steps between five entries. Entry n
  // therefore rests at 1 - n / 4.
  EXPECT_EQ(list->VerticalPosition(), 0.75f);
  struct Case {
    float position;
    int index;
  };
  // The index is (1 - position) * 4, rounded, and a half goes to the even neighbour: 0.625 gives
  // 1.5 and so 2, while 0.875 gives 0.5 and so 0.
  for (const Case& one : {Case{0.6f, 2}, Case{0.625f, 2}, Case{0.875f, 0}, Case{0, 4}}) {
    list->SetVerticalPosition(one.position);
    EXPECT_EQ(list->GetIndex(), one.index) << one.position;
  }
  // The loop has left the list on its last entry, 4. Neither an index past the end nor a negative
  // one may take it away from there.
  list->SetIndexPos(9);
  EXPECT_EQ(list->GetIndex(), 4);
  list->SetIndexPos(-1);
  EXPECT_EQ(list->GetIndex(), 4);
  list->SetPushTagPos(1);
  Run(40);
  EXPECT_NEAR(list->VerticalPosition(), 0.75f, 0.001f);
  // From entry 1, at 100, the drag leads to about 240, and the nearest entry is 2, at 200.
  Swipe({0, 140});
  Run(40);
  EXPECT_NEAR(list->VerticalPosition(), 0.5f, 0.001f);
  // A finger that slips a little while it taps an entry.
  pointer::FeedDown(0, At({0, 0}));
  Run();
  pointer::FeedMove(0, At({0, 15}));
  Run();
  // The entry is chosen while the finger is still down. Letting go must not snap back to whatever
  // is nearest after the slip of 15; the chosen entry wins.
  list->SetPushTagPos(0);
  pointer::FeedUp(0, At({0, 15}));
  Run(40);
  EXPECT_NEAR(list->VerticalPosition(), 1, 0.001f);
  list->SetIndexPos(2);
  // The notches add up to -1 and arrive without a frame between them, so the list moves on by one
  // entry, from 0.5 to 0.25.
  for (const float notches : {-1.f, -1.f, 0.5f, 0.5f}) pointer::FeedScroll(At({0, 0}), {0, notches});
  Run(40);
  EXPECT_NEAR(list->VerticalPosition(), 0.25f, 0.001f);
  // Three nodes leave one entry, and then there are no steps to divide by. The position must still
  // be a number, 1.
  list->SetNodeNum(3);
  EXPECT_EQ(list->GetIndexNormalized(0), 1);
}

TEST_F(ScrollObjectsTest, AFineWheelGetsOnInAListThatSnaps) {
  const Ref<Node> view = Instantiate(ReadTemplate(R"(
      <image name="View" size="200 100">
        <SnapScroll content="Content" horizontal="false" pitch="100"/>
        <node name="Content" anchor="stretch top" size="0 300" pivot="0.5 1"/>
      </image>)",
                                                  "snap"),
                                     canvas);
  const Ref<SnapScroll> list = view->Get<SnapScroll>();
  list->Reset(3, 0);
  // Eight quarter notches make two whole ones. The frames between them give the list time to snap,
  // which must not swallow the small steps; row 2 is the last of the three.
  for (int i = 0; i < 8; ++i) {
    pointer::FeedScroll(At({0, 0}), {0, -0.25f});
    Run(3);
  }
  Run(40);
  EXPECT_EQ(list->CentredRow(), 2);
}

// The birthday's month and year, as a player turns them.
TEST_F(ScrollObjectsTest, DrumsChooseANumber) {
  // The view shows three numbers of 40. The padding of 40 above and below lets the first and the
  // last one reach the middle too.
  const Ref<Node> drum = Instantiate(ReadTemplate(R"(
      <node name="Drum" size="200 120">
        <image name="View">
          <ScrollArea content="Contents" horizontal="false"/>
          <node name="Contents" anchor="stretch top" size="0 0" pivot="0.5 1">
            <VerticalLayout padding="0 40 0 40"/><SizeFitter height="true"/>
            <text name="Number" size="200 40">0</text>
          </node>
        </image>
        <image name="Parent"><NumberScroll area="../View" years="true"/></image>
      </node>)",
                                                  "drum"),
                                     canvas);
  const Ref<NumberScroll> years = drum->Find<NumberScroll>("Parent");
  const int thisYear = Util::JapaneseDate().Year();
  // Num is the place of the chosen number among the children. The child at 0 shows initVal + 1,
  // which is why one is added below.
  const auto chosen = [&] {
    return *ReadInt(drum->Find("View/Contents")->Child(years->Num)->Get<Label>()->Text());
  };
  Run(2);
  EXPECT_EQ(chosen(), thisYear - 21);
  EXPECT_EQ(years->initVal + years->Num + 1, chosen());
  // 90 is a little more than two rows of 40, so the drum comes to rest two years further on.
  Swipe({0, 90}, 20);
  Run(60);
  EXPECT_EQ(chosen(), thisYear - 19);
  pointer::FeedScroll(At({0, 0}), {0, -1});
  Run(60);
  EXPECT_EQ(chosen(), thisYear - 18);
  // The drum is set going and touched before a frame has run. It must not turn on under the
  // finger.
  drum->Find<ScrollArea>("View")->SetVelocity({0, 900});
  pointer::FeedDown(0, At({0, 0}));
  Run(60);
  EXPECT_EQ(chosen(), thisYear - 18) << "a finger has stopped it";
  pointer::FeedUp(0, At({0, 0}));
  // 99 is far beyond the numbers there are, and the drum ends on last year.
  years->SetDayPos(99);
  years->SetOkButton();
  EXPECT_EQ(chosen(), thisYear - 1);
}

TEST_F(ScrollObjectsTest, EntriesOpenAndClose) {
  const Ref<Node> root = Instantiate(ReadTemplate(R"(
      <node name="List" size="300 300">
        <image name="Scroll"><ScrollArea content="Content" horizontal="false"/>
          <node name="Content" anchor="stretch top" size="0 0" pivot="0.5 1">
            <VerticalLayout spacing="10"/><SizeFitter height="true"/>
          </node>
        </image>
        <image name="Bar" size="10 300"><ScrollBar/></image>
      </node>)",
                                                  "list"),
                                     canvas);
  const Ref<FlexibleScrollView> list = root->Add<FlexibleScrollView>();
  std::map<int, float> heights;
  // Without a row to copy, Initialize refuses and says so; the same list can be initialized
  // properly afterwards.
  EXPECT_FALSE(list->Initialize(root, nullptr, {}));
  ASSERT_TRUE(
      list->Initialize(root, ReadTemplate(R"(<image name="Row" size="300 90"/>)", "row"), [&](int id) {
        // Called for a row by its id. A row is 90 high unless the test has entered another height
        // for it.
        list->Nodes[static_cast<std::size_t>(id)].rectTransform->SetHeight(heights.contains(id) ? heights[id]
                                                                                                : 90);
      }));
  // Both are started before a frame has run. Three rows must remain, those of the later call, not
  // five.
  list->StartRoutine(list->InitNode(2));
  list->StartRoutine(list->InitNode(3));
  Run(2);
  EXPECT_EQ(list->ContentRTrns->ChildCount(), 3);
  EXPECT_EQ(list->ScrollSRect->GetMovement(), ScrollArea::Movement::CLAMPED);
  // Three rows of 90 with two gaps of 10 make 290 and fit into 300, so the list does not give way.
  // With 101 for the second row it is 301, just too long, and the list becomes elastic and shows
  // its bar.
  heights[1] = 101;
  list->StartRoutine(list->UpdateNode());
  Run(2);
  EXPECT_EQ(list->ScrollSRect->GetMovement(), ScrollArea::Movement::ELASTIC);
  EXPECT_TRUE(root->Find("Bar")->Active());
}

// The limit is 1000 / 20 = 50 and has to be exceeded: 50 is nothing yet, 51 is a swipe. The width
// counts for upright swipes as well, since 60 is enough on a screen 2000 high.
TEST_F(ScrollObjectsTest, ASwipeIsATwentiethOfTheWidth) {
  screen::SetSize(1000, 2000);
  SlideArea area;
  const auto move = [&area](Vec2 way) {
    pointer::FeedDown(0, {500, 1000});
    Run();
    // TouchStart and TouchMove each follow a frame, so that the pointer's new place has arrived
    // when they look at it.
    area.TouchStart();
    pointer::FeedMove(0, Vec2(500, 1000) + way);
    Run();
    area.TouchMove();
    const std::string ways = std::string(area.SlideLeft() ? "L" : "") + (area.SlideRight() ? "R" : "") +
                             (area.SlideUp() ? "U" : "") + (area.SlideDown() ? "D" : "");
    area.Reset();
    EXPECT_FALSE(area.SlideLeft());
    pointer::FeedUp(0, {500, 1000});
    Run();
    return ways;
  };
  EXPECT_EQ(move({-50, 0}), "");
  EXPECT_EQ(move({-51, 0}), "L");
  EXPECT_EQ(move({51, 0}), "R");
  EXPECT_EQ(move({0, 60}), "U");
}

}  // namespace
}  // namespace game
