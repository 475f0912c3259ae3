/*
 * Tests templates, the XML descriptions from which node trees are built: filling in fields,
 * cloning, reusing widgets, placing rectangles and reporting faults. Plate is the component under
 * test; its Describe names fields of many kinds and two methods, and those names are what the
 * attributes in the XML refer to. ReadTemplate parses a text, Instantiate builds it, and
 * ProvideTemplate registers texts that others reach by path. CheckTemplate returns the faults as
 * messages instead. Calls are logged in one shared string, emptied before each test.
 */
#include "engine/scene/Template.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/scene/Description.h"
#include "engine/scene/Scenes.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

std::string calls;

enum class Side { LEFT, RIGHT };

class Plate : public Component {
 public:
  // Ties XML names to members. Only what is listed here can be set from a template or carried over
  // by Clone, and a wrong name is answered with this list in this order.
  static void Describe(Description& description) {
    description.Field("text", &Plate::m_Text);
    description.Field("texts", &Plate::m_Texts);
    description.Field("speed", &Plate::m_Speed);
    description.Field("color", &Plate::m_Color);
    description.Choice("side", &Plate::m_Side, {{"left", Side::LEFT}, {"right", Side::RIGHT}});
    description.Field("part", &Plate::m_Part);
    description.Field("parts", &Plate::m_Parts);
    description.Field("other", &Plate::m_Other);
    description.Field("pages", &Plate::m_Pages);
    description.Field("press", &Plate::m_Press);
    description.Method("Next", &Plate::Next);
    description.Method("Add", &Plate::Add);
  }
  // Logs the name of the referenced part as well, which proves that references are filled in
  // before the first callback.
  void OnCreated() override { calls += GetNode()->Name() + (m_Part ? "+" + m_Part->Name() : "") + " "; }
  void Next() { calls += "next "; }
  void Add(int number) { calls += std::to_string(number) + " "; }

  std::string m_Text;
  std::vector<std::string> m_Texts;
  float m_Speed = 1;
  Color m_Color;
  Side m_Side = Side::LEFT;
  Ref<Node> m_Part;
  std::vector<Ref<Node>> m_Parts;
  Ref<Plate> m_Other;
  std::vector<TemplatePtr> m_Pages;
  Binding m_Press;
  int m_Count = 0;  // not described
};
ENGINE_COMPONENT(Plate);

class TemplateTest : public testing::Test {
 protected:
  void SetUp() override { calls.clear(); }
  void TearDown() override { scenes::End(); }
};

TEST_F(TemplateTest, FillsInEverythingBeforeTheFirstCallback) {
  ProvideTemplate("Page/One", "<node name='One'/>");
  ProvideTemplate("Page/Two", "<node name='Two'/>");
  const TemplatePtr original = ReadTemplate(R"xml(
    <node name="Screen" tag="OutDepth" layer="UI">
      <Plate part="Body/Row " parts="Body, Body/Row " pages="Page/One, Page/Two" side="right" color="#FF000080">
        <texts>Hello, you</texts>
        <texts>再見</texts>
      </Plate>
      <node name="Body" position="1 2 3" scale="2" angles="90">
        <Plate other="/" press="Next, Add(-10), Hidden:Add(3)" enabled="false"/>
        <node name="Row "><Plate/></node>
      </node>
      <node name="Hidden" active="false"><Plate part="."/></node>
    </node>)xml",
                                            "test");
  Ref<Plate> screen = Instantiate<Plate>(original);
  ASSERT_TRUE(screen);
  // Children are created before their parent. Body is logged although its component is disabled,
  // but Hidden is not, since its node is inactive. The double blanks come from the name "Row "
  // itself.
  EXPECT_EQ(calls, "Row  Body Screen+Row  ");
  // Text in child elements is taken whole, so the comma does not split it; in the attributes parts
  // and pages a comma separates entries.
  EXPECT_THAT(screen->m_Texts, ElementsAre("Hello, you", "再見"));
  EXPECT_EQ(screen->m_Parts.size(), 2u);
  EXPECT_EQ(screen->m_Side, Side::RIGHT);
  // The last two hex digits are the alpha: 80 is 128 of 255, about 0.502.
  EXPECT_NEAR(screen->m_Color.a, 0.5, 0.01);
  EXPECT_EQ(Instantiate(screen->m_Pages[1])->Name(), "Two");
  // Hidden names no layer of its own and takes that of its parent.
  EXPECT_EQ(screen->Find("Hidden")->Layer(), screen->GetNode()->Layer());

  Ref<Plate> body = screen->Find<Plate>("Body");
  EXPECT_FALSE(body->Enabled());
  // Paths count from the root of the template, so "/" on Body means the screen, and "Hidden:Add"
  // finds a sibling of Body.
  EXPECT_EQ(body->m_Other, screen);
  // The point (1, 0, 0) is doubled to (2, 0, 0), turned by 90 degrees about z to (0, 2, 0) and
  // moved by (1, 2, 3), which gives (1, 4, 3).
  EXPECT_LT(glm::length(screen->Find("Body/Row ")->ToWorld({1, 0, 0}) - Vec3(1, 4, 3)), 1e-5f);
  calls.clear();
  body->m_Press.Call();  // the nearest component with such a method, or the one at the path
  EXPECT_EQ(calls, "next -10 3 ");
  calls.clear();
  // The first activation brings the delayed OnCreated. The path "." stands for the component's own
  // node, hence the name twice.
  screen->Find("Hidden")->SetActive(true);
  EXPECT_EQ(calls, "Hidden+Hidden ");
}

TEST_F(TemplateTest, ClonesALiveObjectWithItsPresentLook) {
  Ref<Plate> row = Instantiate<Plate>(ReadTemplate(R"xml(
    <node name="Row" size="400 80">
      <Plate part="Icon" press="Next"/>
      <node name="Icon"/><node name="Old"/><node name="Mark" active="false"/>
    </node>)xml",
                                                   "test"));
  Ref<Node> outside = Node::Create("outside");
  row->m_Text = "filled";
  row->m_Count = 7;
  // One reference leads out of the cloned tree and one into it; the copy must treat them
  // differently.
  row->m_Parts = {outside, row->Find("Mark")};
  row->GetNode()->SetWidth(500);
  row->GetNode()->SetLayer(1);
  Destroy(row->Find("Old"));
  row->Find("Mark")->SetActive(true);

  calls.clear();
  Ref<Node> copy = Clone(row->GetNode(), outside);
  Ref<Plate> plate = copy->Get<Plate>();
  EXPECT_EQ(calls, "Row+Icon ");
  EXPECT_EQ(plate->m_Text, "filled");
  // Not being described, the count is not copied and keeps its initial 0 instead of 7.
  EXPECT_EQ(plate->m_Count, 0);
  // References into the cloned tree lead to the matching nodes of the copy, and the binding to its
  // own Plate, while the one to outside still leads there.
  EXPECT_EQ(plate->m_Part, copy->Find("Icon"));
  EXPECT_EQ(plate->m_Parts[0], outside);
  EXPECT_EQ(plate->m_Parts[1], copy->Find("Mark"));
  EXPECT_EQ(plate->m_Press.Targets()[0].component, plate);
  EXPECT_TRUE(copy->Find("Mark")->Active());
  EXPECT_FALSE(copy->Find("Old"));
  // The width was changed on the live node, the height still comes from the template.
  EXPECT_EQ(copy->Area().Size(), Vec2(500, 80));
  EXPECT_EQ(copy->Layer(), 1);
}

// A use element builds another template in place. Its attributes go to the root of the widget and
// the component there, and a set element reaches a part further down, where it can change fields
// and add nodes.
TEST_F(TemplateTest, UsesWidgetsAndOverridesTheirParts) {
  ProvideTemplate("Widget/Test", R"xml(
    <node name="Widget" size="200 60">
      <Plate part="Face/Label" speed="3"/>
      <node name="Face"><node name="Label"><Plate text="plain"/></node></node>
    </node>)xml");
  Ref<Node> screen = Instantiate(ReadTemplate(R"xml(
    <node name="Screen" size="1000 500">
      <Plate/>
      <use template="Widget/Test" name="Ok" anchor="right top" at="-20 -10" speed="5" press="Next">
        <set part="Face/Label" text="確定"><node name="Star"/></set>
      </use>
      <use template="Widget/Test" name="Back" text="返回"/>
    </node>)xml",
                                              "test"));
  Ref<Plate> ok = screen->Find<Plate>("Ok");
  EXPECT_EQ(ok->m_Speed, 5);
  // The widget wrote this path as "Face/Label"; it still counts from the widget's own root, not
  // from that of the screen.
  EXPECT_EQ(ok->m_Part, screen->Find("Ok/Face/Label"));
  // The screen has a Plate with the same method, but the binding goes to the widget's own.
  EXPECT_EQ(ok->m_Press.Targets()[0].component, ok);
  EXPECT_EQ(screen->Find<Plate>("Ok/Face/Label")->m_Text, "確定");
  EXPECT_TRUE(screen->Find("Ok/Face/Label/Star"));
  EXPECT_EQ(screen->Find<Plate>("Back")->m_Text, "返回");
  // Back gives no size, so that of the widget holds.
  EXPECT_EQ(screen->Find("Back")->Area().Size(), Vec2(200, 60));
  // Its own corner lies 20 and 10 inside that of the screen; the pivot stays in the middle.
  EXPECT_EQ(screen->Find("Ok")->Position(), Vec3(500 - 20 - 100, 250 - 10 - 30, 0));
}

TEST_F(TemplateTest, PlacesRectangles) {
  struct Case {
    const char* attributes;
    Rect expected;  // in a parent of 1000 by 500, from its lower left corner
  };
  // Without a size the node fills its parent. On a stretched axis the size is added to that of the
  // parent: -40 gives 1000 - 40 = 960. The offset moves the rectangle from its anchor, so at the
  // top -5 gives 500 - 5 - 100 = 395. An inset lists left, bottom, right and top: 10 20 30 40
  // leaves 960 by 440. The pivot changes none of these rectangles.
  const Case cases[] = {
      {"", {0, 0, 1000, 500}},
      {"size='200 100'", {400, 200, 200, 100}},
      {"size='200 100' at='10 -5'", {410, 195, 200, 100}},
      {"size='200 100' anchor='left bottom' at='10 5'", {10, 5, 200, 100}},
      {"size='200 100' anchor='left bottom' at='10 5' pivot='0 1'", {10, 5, 200, 100}},
      {"size='-40 100' anchor='stretch top' at='0 -5'", {20, 395, 960, 100}},
      {"size='200 0' anchor='right stretch'", {800, 0, 200, 500}},
      {"anchor='0.5 0 1 1' size='0 0'", {500, 0, 500, 500}},
      {"inset='10 20 30 40'", {10, 20, 960, 440}},
      {"inset='8' pivot='1 0'", {8, 8, 984, 484}},
  };
  for (const Case& one : cases) {
    Ref<Node> parent = Instantiate(
        ReadTemplate(Format("<node size='1000 500'><node name='a' {0}/></node>", one.attributes), "test"));
    const Ref<Node> part = parent->Find("a");
    const Rect area = part->Area();
    // The local position counts from the middle of the parent and the area from the pivot of the
    // part. Adding half the parent's size moves the origin to its lower left corner.
    const Vec2 corner = Vec2(part->LocalPosition()) + area.Min() + Vec2(500, 250);
    EXPECT_EQ((Rect{corner.x, corner.y, area.width, area.height}), one.expected) << one.attributes;
  }
}

TEST_F(TemplateTest, FaultsNameTheirLineAndWhatWasExpected) {
  struct Case {
    const char* text;
    const char* fault;
  };
  // Each text must give exactly one fault, which starts with the name given to CheckTemplate and
  // the line. Several cases break the line before the faulty element, so that a fixed line number
  // would not pass.
  const Case cases[] = {
      {"<node>\n<Plate sped='1'/></node>", "bad:2: expected a field of Plate (text, texts, speed"},
      {"<node>\n<Plate speed='fast'/></node>", "bad:2: expected a number, found \"fast\""},
      {"<node>\n\n<Plate part='Bodi'/></node>", "bad:3: expected the path of a node"},
      {"<node>\n<Plate press='Nxt'/></node>", "bad:2: expected a method"},
      {"<node><Plate press='Add'/></node>", "bad:1: expected a number in brackets"},
      {"<node><node name='a'/><Plate other='a'/></node>", "bad:1: expected a Plate on the node \"a\""},
      {"<node><Plate side='up'/></node>", "expected one of left, right, found \"up\""},
      {"<node><Plate pages='No/Such'/></node>", "expected the path of a template, found \"No/Such\""},
      {"<node><Plait/></node>", "expected a component, found \"Plait\""},
      {"<node>\n<knot/></node>", "bad:2: expected node, camera"},
      {"<node>\n<node>\n</nod></node>", "bad:3: expected sound XML"},
      {"", "expected sound XML"},
      {"<use template='Loop'/>", "expected the path of a sound template"},
  };
  // This template uses itself; the last case shows that this ends in a fault and not in endless
  // building.
  ProvideTemplate("Loop", "<use template='Loop'/>");
  for (const Case& one : cases) {
    EXPECT_THAT(CheckTemplate(one.text, "bad"), ElementsAre(HasSubstr(one.fault))) << one.text;
  }
  // Two ways of being too large: sets nested 12,000 deep in about 240,000 characters, and a single
  // node holding two million blanks.
  std::string deep = "<use template='Plain'>";
  for (int i = 0; i < 12'000; ++i) deep += "<set part='.'>";
  for (int i = 0; i < 12'000; ++i) deep += "</set>";
  ProvideTemplate("Plain", "<node/>");
  const std::string crowded = "<node>" + std::string(2'000'000, ' ') + "</node>";
  for (const std::string& text : {deep + "</use>", crowded})
    EXPECT_THAT(CheckTemplate(text, "bad"), ElementsAre(HasSubstr("expected a smaller template")));
}

// Damages a valid text in 3000 ways and builds whatever results. There is no expectation to check:
// the test passes if every round ends without a crash or an escaping exception.
TEST_F(TemplateTest, DamagedTextsGiveFaultsAndNoHarm) {
  const std::string sound = R"xml(<node name="Screen"><Plate part="Body" parts="Body, Body/Row" texts="a, b"
    press="Next, Body:Add(3)" color="#FF0000"/><node name="Body" anchor="left top" size="10 20" inset="4">
    <Plate/><node name="Row"/><use template="Widget/Test"><set part="a" text="b"/></use></node></node>)xml";
  ProvideTemplate("Widget/Test", "<node><node name='a'><Plate/></node></node>");
  // Silences the log for the many faults to come; the empty listener at the end takes this one
  // away again.
  ListenToLog([](LogLevel, std::string_view) {});
  std::uint32_t chance = 1;
  // A small generator with a fixed start, so every run damages the text alike. The unsigned
  // product wraps around at 32 bits, and the division drops the low bits, which repeat soonest.
  // The result lies from 0 to below - 1, so below must not be 0.
  const auto next = [&](std::size_t below) { return (chance = chance * 1664525 + 1013904223) / 256 % below; };
  for (int i = 0; i < 3000; ++i) {
    // About one text in three is also cut off at a random length, which may be 0.
    std::string text = sound.substr(0, next(3) == 0 ? next(sound.size()) : sound.size());
    // Makes up to three changes, each copying a character from elsewhere in the valid text. An
    // empty text is left alone, since next would divide by 0.
    for (std::size_t changes = next(4); changes > 0 && !text.empty(); --changes) {
      text[next(text.size())] = sound[next(sound.size())];
    }
    // A damaged text may give no node at all; one that was built is destroyed at once, so that the
    // rounds do not pile up.
    if (Ref<Node> node = Instantiate(ReadTemplate(text, "damaged"))) Destroy(node);
  }
  ListenToLog({});
}

}  // namespace
}  // namespace engine
