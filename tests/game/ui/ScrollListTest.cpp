/*
 * Checks that a scroll list which reuses a few nodes for many items shows the right items at the
 * right places. Make builds the list from a template and ties the wrapper to it, and Fill gives
 * each node the number of its item as its name. Seen then works out from the nodes' positions
 * which numbers lie in the view, and the tests compare that with what the sizes of rows and gaps
 * demand. Since Seen reads names as numbers, a test has to name its nodes before it looks.
 */
#include <set>

#include "game/ui/ScrollRectAdd.h"
#include "game/ui/UIOScrollViewWrapper.h"
#include "tests/engine/ui/Stage.h"

namespace game {
namespace {

// A view of 300 by 300 in the middle of the screen, over rows of 100 by 40 that are 10 apart.
class ScrollListTest : public StageTest {
 protected:
  // The content string ends up inside an opening tag that the template leaves open. It must
  // therefore close that tag itself with ">" and may add a layout after it; the template supplies
  // just the end tag. The row comes first because the list refers to it by name.
  void Make(const std::string& area, const std::string& content, const std::string& options = "") {
    ProvideTemplate("Test/Row", R"(<image name="Row" size="100 40"/>)");
    list = Instantiate(ReadTemplate(Format(R"(
        <node name="List" size="300 300">
          <image name="Scroll">
            <{0} content="Content"/><UIOScrollView node="Test/Row" {2}/>
            <node name="Content" {1}</node>
          </image>
          <image name="Bar" anchor="right stretch" size="10 0"><ScrollBar/></image>
        </node>)",
                                           area, content, options),
                                    "list"),
                       canvas);
    view = list->Find("Scroll");
    wrapper.mUIOScrollView = view->Get<UIOScrollView>();
  }
  void MakeRows() {
    Make("ScrollArea", R"(anchor="stretch top" size="0 0" pivot="0.5 1"><VerticalLayout spacing="10"/>)");
  }

  // Notes each call as node:item. The first number is the node's place among the children, the
  // second the item it is to show.
  UIOScrollView::OnNodeUpdate Fill() {
    return [this](int baseID, int nodeID, Node& node) {
      filled += Format("{0}:{1} ", baseID, nodeID);
      node.SetName(std::to_string(nodeID));
    };
  }
  // Empties the log as it reads it, so the next check sees later calls alone.
  std::string Filled() { return std::exchange(filled, {}); }

  // The items that a player sees, at whatever part of them.
  std::set<int> Seen() const {
    std::set<int> seen;
    for (const Ref<Node>& node : view->Find("Content")->Children()) {
      if (!node->ActiveInTree()) continue;
      // Places are measured from the middle of the view, 150 from its edges. A row 40 high is in
      // view while its middle is less than 149.9 + 20 away; the missing 0.1 keeps a row that
      // merely touches the edge from being counted.
      const Vec2 place(view->ToLocal(node->Position()));
      const bool isSeen =
          std::abs(place.x) < 149.9f + node->Width() / 2 && std::abs(place.y) < 149.9f + node->Height() / 2;
      // An item shown by two nodes at once makes the insertion fail, and with it the test.
      if (isSeen) EXPECT_TRUE(seen.insert(*ReadInt(node->Name())).second) << "twice: " << node->Name();
    }
    return seen;
  }
  // Gives an empty set when last is below first, as in Between(0, -1).
  static std::set<int> Between(int first, int last) {
    std::set<int> items;
    for (; first <= last; ++first) items.insert(first);
    return items;
  }
  // By hand, in small steps; lets go at the end.
  static void Swipe(Vec2 way) {
    pointer::FeedDown(0, At({0, 0}));
    Run();
    for (int step = 1; step <= 4; ++step) {
      pointer::FeedMove(0, At(way * (static_cast<float>(step) / 4)));
      Run();
    }
    pointer::FeedUp(0, At(way));
    Run();
  }

  Ref<Node> list, view;
  UIOScrollViewWrapper wrapper;
  std::string filled;
};

TEST_F(ScrollListTest, AListGoesOnWhereItWasAsFarAsItReaches) {
  struct Row {
    explicit Row(Node& node) : node(&node) {}
    Ref<Node> node;
  };
  MakeRows();
  std::vector<Row> rows;
  // The place is read before Show changes the rows and is restored afterwards, as a screen does
  // when its list is refreshed.
  const auto show = [&](int items) {
    const float place = wrapper.Place();
    wrapper.Show(list, rows, items, [](Row& row, int item) { row.node->SetName(std::to_string(item)); });
    wrapper.GoOnAt(place);
  };
  show(40);
  wrapper.GoOnAt(1000);
  Run();
  ASSERT_EQ(Seen(), Between(20, 25));
  // The cases build on each other, since each starts where the one before has ended. Rows come
  // every 50, so 1000 begins with row 20. With 23 items the content is 23 * 50 - 10 = 1140 long
  // and can go no further than 840, where row 17 is the first in view. Three items bring the list
  // back to its start, and it stays there when 40 return.
  for (const auto& [items, seen] : {std::pair(39, Between(20, 25)),
                                    {60, Between(20, 25)},
                                    {23, Between(17, 22)},
                                    {3, Between(0, 2)},
                                    {0, Between(0, -1)},
                                    {40, Between(0, 5)}}) {
    show(items);
    // Looked at before and after a frame, so that wrong rows do not appear even for a moment.
    EXPECT_EQ(Seen(), seen) << items;
    Run();
    EXPECT_EQ(Seen(), seen) << items;
  }
}

TEST_F(ScrollListTest, EveryLayoutShowsWhatIsInView) {
  // before, pitch and size describe the items along the scrolling axis, and across is how many
  // share a line. In the grid a row of 40 stands in the middle of a cell of 60, so the first one
  // begins at 20 + 10 = 30 and the lines are 60 + 10 = 70 apart.
  struct Case {
    const char* name;
    const char* content;
    int items;
    int axis;
    float before;  // the first row, in the content
    int across;
    float pitch, size;
  };
  const Case cases[] = {
      {"rows",
       R"(anchor="stretch top" size="0 0" pivot="0.5 1"><VerticalLayout spacing="10" padding="0 30 0 20"/>)",
       40, 1, 20, 1, 50, 40},
      {"columns", R"(anchor="left stretch" size="0 0"><HorizontalLayout spacing="10" padding="15 0 25 0"/>)",
       40, 0, 15, 1, 110, 100},
      {"grid", R"(anchor="stretch top" size="0 0" pivot="0.5 1">
         <GridLayout cellSize="80 60" spacing="10 10" columns="3" padding="0 5 0 20"/>)",
       41, 1, 30, 3, 70, 40},
  };
  for (const Case& one : cases) {
    SCOPED_TRACE(one.name);
    Make("ScrollArea", one.content);
    ASSERT_TRUE(wrapper.Initialize(list, one.items, Fill()));
    const Ref<ScrollArea> area = wrapper.GetScrollRect();
    const Ref<Node> content = area->Content();
    const float length = one.axis == 0 ? content->Width() : content->Height();
    // Steps of 7 fit neither the 50 of the rows nor the 110 of the columns, so the edges meet the
    // items at ever different places. No frame runs in between: the nodes must be right as soon as
    // the position is set.
    for (float scrolled = 0; scrolled <= length - 300; scrolled += 7) {
      const float share = scrolled / (length - 300);
      // Sideways 0 is the start, but upright 1 is the top, so there the share is turned round.
      wrapper.SetNormalizedPosition(one.axis == 0 ? share : 1 - share, one.axis == 1);
      std::set<int> expected;
      for (int item = 0; item < one.items; ++item) {
        const float start = one.before + static_cast<float>(item / one.across) * one.pitch - scrolled;
        if (start + one.size > 0.1f && start < 299.9f) expected.insert(item);
      }
      ASSERT_EQ(Seen(), expected) << scrolled;
    }
    Destroy(list);
  }
}

TEST_F(ScrollListTest, FewItemsLieAtTheStart) {
  MakeRows();
  wrapper.Initialize(list, 3, Fill());
  EXPECT_EQ(Filled(), "0:0 1:1 2:2 ");
  EXPECT_EQ(wrapper.GetScrollRect()->GetMovement(), ScrollArea::Movement::CLAMPED);
  EXPECT_FALSE(list->Find("Bar")->Active());
  wrapper.Release();
  EXPECT_FALSE(wrapper.mUIOScrollView);
  Destroy(list);

  MakeRows();
  // The last argument asks for ten nodes. Three items then use the last three of them, nodes 7 to
  // 9.
  wrapper.Initialize(list, 3, Fill(), {}, {}, 10);
  EXPECT_EQ(Filled(), "7:0 8:1 9:2 ");
  EXPECT_EQ(Seen(), Between(0, 2));
  // Although it is the eighth child, the node with item 0 lies at the top: its middle is half a
  // row, 20, below the edge.
  EXPECT_NEAR(view->Find("Content")->Child(7)->LocalPosition().y, -20, 0.01f);

  wrapper.resize(0, Fill(), 10);
  EXPECT_EQ(Seen(), Between(0, -1));
  wrapper.resize(20, Fill(), 10);
  EXPECT_EQ(Seen(), Between(0, 5));
  EXPECT_EQ(view->Find("Content")->ChildCount(), 10);
  EXPECT_TRUE(list->Find("Bar")->Active());
  // Row 7 begins at 350 and can be brought to the top. Row 19 cannot: the content of 990 ends its
  // way at 690, so there the last item seen is what counts.
  wrapper.SetPosition(7);
  EXPECT_EQ(*Seen().begin(), 7);
  wrapper.SetPosition(19);
  EXPECT_EQ(*Seen().rbegin(), 19);
}

// It makes no more nodes than it began with, whatever it is asked for.
TEST_F(ScrollListTest, GrowsWithinItsNodes) {
  MakeRows();
  wrapper.Initialize(list, 2, Fill());
  wrapper.resize(500, Fill());
  EXPECT_EQ(Seen(), Between(0, 1));
  wrapper.SetPosition(250);
  // Two nodes were made for two items. After the jump they serve items 250 and 251, although the
  // view has room for more.
  EXPECT_EQ(Seen(), Between(250, 251));
}

TEST_F(ScrollListTest, TellsWhenItIsPulledPastItsStart) {
  MakeRows();
  wrapper.Initialize(list, 30, Fill());
  int pulls = 0;
  wrapper.AddDragUp([&pulls](PointerEvent&) { ++pulls; });
  // Pulls the list down at its start. 40 is too little to be told; 240 is told once, not with each
  // move of the finger. The frames in between let the list settle.
  Swipe({0, -40});
  EXPECT_EQ(pulls, 0);
  Run(30);
  Swipe({0, -240});
  EXPECT_EQ(pulls, 1);
}

TEST_F(ScrollListTest, TurnsPages) {
  // Make provides the small row each time, so the large one has to replace it afterwards, in the
  // template and in the view, before Initialize makes the nodes. At 300 by 300 a row fills the
  // view and is one page.
  const auto make = [this](const char* options) {
    Make("ScrollRectAdd", R"(anchor="left stretch" size="0 0" pivot="0 0.5"><HorizontalLayout/>)", options);
    ProvideTemplate("Test/Row", R"(<image name="Row" size="300 300"/>)");
    wrapper.mUIOScrollView->goPrefab = LoadTemplate("Test/Row");
    wrapper.Initialize(list, 5, Fill());
    wrapper.Repaint();
  };
  // Lets the page come to rest. Exactly one item may then be in view, so a list that stops between
  // two pages fails here.
  const auto swipe = [this](float way) {
    Swipe({way, 0});
    Run(40);
    EXPECT_EQ(Seen().size(), 1u);
    return *Seen().begin();
  };
  make(R"(pages="true")");
  EXPECT_EQ(swipe(-25), 0);  // less than a tenth of a page, beyond the ten pixels that begin a drag
  EXPECT_EQ(swipe(-100), 1);
  EXPECT_EQ(swipe(100), 0);
  // Without "endless" the first page holds when it is pulled further, and so does the last one
  // below.
  EXPECT_EQ(swipe(100), 0);
  for (int page = 1; page < 5; ++page) EXPECT_EQ(swipe(-100), page);
  EXPECT_EQ(swipe(-100), 4);
  Destroy(list);

  make(R"(pages="true" endless="true")");
  EXPECT_EQ(swipe(100), 4);
  EXPECT_EQ(wrapper.mUIOScrollView->scrollSlideRect->SlideIndex, 1);
  // Seven pages on from page 4 lead over the end twice, to (4 + 7) % 5 = 1.
  for (const int page : {0, 1, 2, 3, 4, 0, 1}) EXPECT_EQ(swipe(-100), page);
  EXPECT_EQ(wrapper.mUIOScrollView->scrollSlideRect->SlideIndex, -1);  // back in the first round
}

}  // namespace
}  // namespace game
