/*
 * Checks that rows, columns and grids place and size their children, and that fitters size the
 * group around them. Most expectations follow directly on a change, with no frame run in between,
 * so reading a size or position must give the finished layout. The fixture holds a vertical list
 * with uneven padding and a fitter for its height, so that mixed-up edges or a missing gap change
 * the sums. They are written out term by term, from the upper edge down.
 */
#include "engine/ui/Layout.h"

#include "Stage.h"
#include "engine/base/Format.h"
#include "engine/scene/Template.h"
#include "engine/ui/Label.h"

namespace engine {
namespace {

// Asks for room as a text does.
class Block : public Plate {
 public:
  Vec2 wanted{0};
  Vec2 PreferredSize() const override { return wanted; }
  // Lets a group make this part narrower than it asks to be, unlike a plain node.
  bool GivesWay() const override { return true; }
  void Want(Vec2 size) {
    // The group cannot notice a changed wish by itself; without the mark it would keep its old
    // measurements.
    wanted = size;
    layout::Mark(GetNode());
  }
};

class LayoutTest : public StageTest {
 protected:
  void SetUp() override {
    StageTest::SetUp();
    list = AddPart(canvas, {0, 0}, {300, 100}, "List");
    // With the pivot on the upper edge, the list grows downwards.
    list->SetPivot({0.5f, 1});
    group = list->Add<VerticalLayout>();
    // The last number, 15, is the room above the first row, and the second, 5, the room below the
    // last.
    group->SetPadding({10, 5, 10, 15});
    group->SetSpacing(20);
    list->Add<SizeFitter>()->SetFits(false, true);
  }
  // How far the upper edge lies below that of the list.
  float Top(const Ref<Node>& row) const {
    return list->Area().Max().y - (row->LocalPosition().y + row->Area().Max().y);
  }

  Ref<Node> list;
  Ref<VerticalLayout> group;
};

TEST_F(LayoutTest, ContentCountsWhatIsShownInTheSameCall) {
  const Ref<Node> first = AddPart(list, {0, 0}, {100, 100}), second = AddPart(list, {0, 0}, {100, 50}),
                  third = AddPart(list, {0, 0}, {100, 80});
  EXPECT_EQ(list->Height(), 15 + 100 + 20 + 50 + 20 + 80 + 5);
  EXPECT_EQ(Top(third), 15 + 100 + 20 + 50 + 20);
  // A hidden row gives up its gap along with its height, so the third moves up by 70.
  second->SetActive(false);
  EXPECT_EQ(Top(third), 15 + 100 + 20);
  third->SetIndex(0);
  EXPECT_EQ(Top(first), 15 + 80 + 20);
  Destroy(third);
  EXPECT_EQ(list->Height(), 15 + 100 + 5);
  second->SetActive(true);
  group->SetSpacing(26);
  EXPECT_EQ(Top(second), 15 + 100 + 26);
  // All rows made anew under the same names.
  for (const Ref<Node>& row : list->Children()) Destroy(row);
  // The old rows were destroyed in this same call and must no longer count, though the new ones
  // are called the same.
  for (int i = 0; i < 3; ++i) AddPart(list, {0, 0}, {100, 10});
  EXPECT_EQ(list->Height(), 15 + 30 + 2 * 26 + 5);
}

// An answer opens inside a row, two groups further down.
TEST_F(LayoutTest, SizesReachUpThroughNestedGroups) {
  // The outer group sets the heights of its rows but leaves their widths alone.
  group->SetSizes(false, true);
  Ref<Node> row = AddPart(list, {0, 0}, {280, 10});
  const Ref<VerticalLayout> inner = row->Add<VerticalLayout>();
  inner->SetSizes(true, true);
  const Ref<Block> text = AddPart(row, {0, 0}, {10, 10})->Add<Block>();
  const Ref<Node> after = AddPart(list, {0, 0}, {280, 30});
  // The wish has to travel from the text through the row to the list, and the fitter then changes
  // the list's height.
  text->Want({400, 60});
  EXPECT_EQ(list->Height(), 15 + 60 + 20 + 30 + 5);
  EXPECT_EQ(text->GetNode()->Width(), 280);  // no wider than its group
  text->Want({400, 160});
  EXPECT_EQ(Top(after), 15 + 160 + 20);
  // Shut while nobody looks: still measured.
  list->SetActive(false);
  text->Want({100, 20});
  EXPECT_EQ(list->Height(), 15 + 20 + 20 + 30 + 5);
}

TEST_F(LayoutTest, TextsGiveWayWhereRoomIsShort) {
  const Ref<Node> bar = AddPart(canvas, {0, 0}, {300, 40});
  bar->Add<HorizontalLayout>()->SetSizes(true, false);
  const Ref<Block> name = AddPart(bar, {0, 0}, {10, 40})->Add<Block>();
  const Ref<Node> button = AddPart(bar, {0, 0}, {100, 40});
  name->Want({400, 40});
  // The two ask for 500 where there are 300. The button keeps its 100, and the text, which gives
  // way, gets the rest.
  EXPECT_EQ(name->GetNode()->Width(), 200);
  EXPECT_EQ(button->Width(), 100);
}

TEST_F(LayoutTest, ALongerTextMovesWhatFollows) {
  group->SetSizes(false, true);
  const Ref<Label> text = AddPart(list, {0, 0}, {280, 10})->Add<Label>();
  const Ref<Node> after = AddPart(list, {0, 0}, {280, 30});
  text->SetText("一");
  const float top = Top(after);
  text->SetText("一\n二");
  EXPECT_GT(Top(after), top + 20);
}

TEST_F(LayoutTest, ARemovedGroupTouchesNothingAnyMore) {
  const Ref<Node> row = AddPart(list, {0, 0}, {100, 100});
  Destroy(group);
  Destroy(list->Get<SizeFitter>());
  list->SetHeight(500);
  row->SetLocalPosition({0, -333, 0});
  // A frame is run to give any layout still pending its chance to overwrite these values.
  Run();
  EXPECT_EQ(row->LocalPosition().y, -333);
  EXPECT_EQ(list->Height(), 500);
}

TEST_F(LayoutTest, GroupsShareTheirRoom) {
  const Ref<Node> bar = AddPart(canvas, {0, 0}, {500, 60});
  const Ref<HorizontalLayout> line = bar->Add<HorizontalLayout>();
  const Ref<Node> a = AddPart(bar, {0, 0}, {60, 40}), b = AddPart(bar, {0, 0}, {100, 40});
  line->SetChildAlign(Align::END, Align::MIDDLE);
  // Both parts together end at the right edge, 250 from the centre. Going back the 100 of b and
  // half the 60 of a gives the centre of a.
  EXPECT_EQ(a->LocalPosition(), Vec3(250 - 100 - 30, 0, 0));
  line->SetStretches(true, true);
  // 500 less 160 leaves 340, shared equally. Once a is ignored, b has the whole bar.
  EXPECT_EQ(a->Width(), 60 + 170);
  EXPECT_EQ(b->Width(), 100 + 170);
  EXPECT_EQ(b->Height(), 60);
  a->Add<LayoutElement>()->SetIgnoresLayout(true);
  EXPECT_EQ(b->Width(), 500);
}

TEST_F(LayoutTest, GridFillsRowByRow) {
  const Ref<Node> board = AddPart(canvas, {0, 0}, {340, 10});
  board->SetPivot({0, 1});
  const Ref<GridLayout> grid = board->Add<GridLayout>();
  board->Add<SizeFitter>()->SetFits(false, true);
  grid->SetCellSize({100, 50});
  grid->SetSpacing({20, 10});
  std::vector<Ref<Node>> cells;
  for (int i = 0; i < 7; ++i) cells.push_back(AddPart(board, {0, 0}, {5, 5}));
  // Three cells and two gaps take 3 * 100 + 2 * 20 = 340, the full width. A comparison that is off
  // by a hair would give two columns and a fourth row.
  EXPECT_EQ(board->Height(), 3 * 50 + 2 * 10);  // three fit exactly
  // The seventh cell opens the third row: two rows of 60 with their gaps, then half a cell of 50.
  // With two columns it opens the fourth.
  EXPECT_EQ(cells[6]->LocalPosition(), Vec3(50, -145, 0));
  grid->SetColumns(2);
  EXPECT_EQ(cells[6]->LocalPosition(), Vec3(50, -3 * 60 - 25, 0));
}

// Rows are measured before they stand anywhere, hidden or not.
TEST_F(LayoutTest, LooseNodesMeasureRight) {
  const Ref<Node> loose = Node::CreateWithRect("Loose");
  loose->SetActive(false);
  loose->Add<VerticalLayout>();
  loose->Add<SizeFitter>()->SetFits(true, true);
  const Ref<Node> part = AddPart(loose, {0, 0}, {120, 70});
  const Ref<Node> backing = AddPart(part, {0, 0}, {-20, 0});
  backing->SetAnchorMin({0, 0});
  backing->SetAnchorMax({1, 1});
  EXPECT_EQ(loose->Area().Size(), Vec2(120, 70));
  // Stretched over its parent, the backing is 20 narrower than the part's 120 and as high as its
  // 70.
  EXPECT_EQ(backing->Area(), (Rect{-50, -35, 100, 70}));
}

// What a screen reads while it is being created.
class Measurer : public Component {
 public:
  // Static, because the template makes the component and the test holds no reference to it.
  static inline std::string seen;
  static void Describe(Description&) {}
  void OnCreated() override {
    const Ref<Node> list = Need("List");
    seen = Format("{0:0}x{1:0} {2:0} {3:0}", GetNode()->Width(), GetNode()->Height(), list->Height(),
                  list->Find("Second")->LocalPosition().y);
  }
};
ENGINE_COMPONENT(Measurer);

TEST_F(LayoutTest, TemplatesAreLaidOutBeforeTheirCreationCallbacks) {
  constexpr const char* SCREEN = R"(
    <node name="Screen">
      <camera name="Eye"/>
      <canvas name="Canvas" camera="Eye" scaling="expand">
        <Measurer/>
        <node name="List" size="300 10" pivot="0.5 1">
          <VerticalLayout padding="0 5 0 15" spacing="20"/>
          <SizeFitter height="true"/>
          <node name="First" size="100 60"/>
          <node name="Hidden" size="100 60" active="false"/>
          <node name="Second" size="100 40"/>
        </node>
      </canvas>
    </node>)";
  screen::SetSize(2400, 1080);
  Instantiate(ReadTemplate(SCREEN, "screen"));
  // 2400 by 1080 expands to 1666.67 by 750. The list is 15 + 60 + 20 + 40 + 5 high without the
  // hidden row, and the centre of the last row lies 15 + 60 + 20 + 20 below its upper edge. The
  // measurer stands before the list in the template and still finds it finished.
  EXPECT_EQ(Measurer::seen, "1667x750 140 -115");
}

}  // namespace
}  // namespace engine
