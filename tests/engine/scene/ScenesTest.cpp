/*
 * Tests how scenes replace each other, what survives a change, when new objects start and how
 * names are looked up across screens. Scenes are small templates provided under "Scene/" and
 * ordered with scenes::Load; the order is carried out while frames run, so the tests step frames
 * one by one and compare the shared trace. The word "wrong" marks code that must not be reached.
 * The clock is virtual, which keeps the runs independent of real time.
 */
#include "engine/scene/Scenes.h"

#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "engine/scene/Description.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Template.h"

namespace engine {
namespace {

std::string trace;

// Lives in the frame of a routine, so its destructor shows when that routine is freed, even if it
// never reached its end.
struct Freed {
  int level;
  ~Freed() { trace += "~" + std::to_string(level) + " "; }
};

// The controller of a small title scene, whose flow ends six routines deep in an order of the same scene.
class TitleFlow : public Component {
 public:
  void OnStart() override {
    trace += "logos ";
    StartRoutine(Go(6));
  }
  void OnDestroyed() override { trace += "gone "; }
  // Each level waits for the one below, so Go(6) builds a chain of six routines. Level 1 orders
  // the running scene again and waits; the change frees the chain during that wait, so no level
  // gets to "wrong".
  Step Go(int level) {
    const Freed freed{level};
    if (level > 1) {
      co_await Go(level - 1);
    } else {
      co_await NextFrame();
      scenes::Load("Title");
      trace += "ordered ";
      co_await NextFrame();
    }
    trace += "wrong ";
  }
};
ENGINE_COMPONENT(TitleFlow);

// A screen that cannot live without the root object, around a widget that is created before it.
class LoneScreen : public Component {
 public:
  void OnCreated() override { scenes::Load("Root"); }
  void OnActivated() override { trace += "wrong "; }
  void OnUpdate() override { trace += "wrong "; }
  void OnDestroyed() override { trace += "wrong "; }
};
ENGINE_COMPONENT(LoneScreen);
// Inherits the "wrong" callbacks, so the widget too must hear nothing after its creation.
class LoneWidget : public LoneScreen {
 public:
  void OnCreated() override { trace += "widget "; }
};
ENGINE_COMPONENT(LoneWidget);

class ScenesTest : public testing::Test {
 protected:
  void SetUp() override {
    clock::UseVirtual(0);
    ProvideTemplate("Scene/Title", "<node name='Title'><TitleFlow/></node>");
    ProvideTemplate("Scene/Lone", "<node name='Lone'><LoneScreen/><node><LoneWidget/></node></node>");
    ProvideTemplate("Scene/Root", "<node name='Root'/>");
    ProvideTemplate("Scene/Main", "<node name='Main'/>");
    trace.clear();
  }
  void TearDown() override { scenes::End(); }
  static void Frames(int count) {
    for (int i = 0; i < count; ++i) frame::Run(1.0f / 30);
  }
  static std::string Take() { return std::exchange(trace, {}); }
};

TEST_F(ScenesTest, TheRunningSceneStartsAfreshAndNothingOfTheOldOneGoesOn) {
  scenes::Load("Title");
  Frames(2);
  EXPECT_EQ(Take(), "logos ");
  // The third frame resumes the routine, and the scene it orders replaces the old one within that
  // frame. Routines are freed from the innermost out, before OnDestroyed; the new scene starts one
  // frame later.
  Frames(1);
  EXPECT_EQ(Take(), "ordered ~1 ~2 ~3 ~4 ~5 ~6 gone ");
  Frames(1);
  EXPECT_EQ(Take(), "logos ");
}

TEST_F(ScenesTest, TheLaterOrderCountsAndKeptObjectsGoOn) {
  Ref<Node> cover = Node::Create("cover"), plain = Node::Create("plain");
  scenes::KeepAcrossScenes(cover);
  class Fade : public Component {};
  // The node is a parameter because a routine keeps its parameters, while captures would die with
  // the temporary lambda at the end of this statement.
  cover->Add<Fade>()->StartRoutine([](Ref<Node> node) -> Step {
    for (int i = 0; i < 4; ++i) {
      node->SetLocalX(static_cast<float>(i));
      co_await NextFrame();
    }
  }(cover));
  scenes::Load("Title");
  scenes::Load("Main");
  Frames(3);
  // Title was replaced by the later order before any frame ran, so its flow never started.
  EXPECT_EQ(Take(), "");
  EXPECT_EQ(scenes::Current(), "Main");
  EXPECT_FALSE(plain);
  ASSERT_TRUE(cover);
  // The routine sets 0 at once and then 1, 2 and 3 in the three frames, so the change of scene
  // cost it none.
  EXPECT_EQ(cover->LocalPosition().x, 3);
  EXPECT_EQ(scenes::Tops().size(), 2u);
}

TEST_F(ScenesTest, WithoutTheRootObjectNothingOfASceneIsCalled) {
  scenes::Load("Lone");
  Frames(1);
  EXPECT_EQ(scenes::Current(), "Root");  // in the same frame, so that the bare scene is never drawn
  Instantiate(LoadTemplate("Scene/Lone"));
  Frames(2);
  EXPECT_EQ(Take(), "widget widget ");
  EXPECT_EQ(scenes::Tops().size(), 1u);
}

TEST_F(ScenesTest, ObjectsStartBeforeTheirFirstPicture) {
  // Static because a local class cannot use the ordinary local variables of its function.
  static Ref<Node> made;
  class Late : public Component {
   public:
    void OnStart() override { trace += frame::IsIn(FramePart::LAYOUT) ? "start in layout " : "start "; }
    void OnUpdate() override { trace += "update "; }
  };
  class Maker : public Component {
   public:
    // Runs after the updates of the frame, so the new node is started during layout but gets its
    // first update in the next frame.
    void OnAfterFrame() override {
      if (!made) (made = Node::Create("made"))->Add<Late>();
    }
  };
  Node::Create("maker")->Add<Maker>();
  Frames(1);
  EXPECT_EQ(Take(), "start in layout ");
  Frames(1);
  EXPECT_EQ(Take(), "update ");
}

TEST_F(ScenesTest, NamesAreLookedUpInTheAskingScreenFirst) {
  const TemplatePtr screen = ReadTemplate(
      "<node name='Gacha'><node name='Panel' active='false'><node name='Wipe'/></node><node "
      "name='Bar'/></node>",
      "test");
  Ref<Node> old = Instantiate(screen), fresh = Instantiate(screen);
  EXPECT_EQ(scenes::FindAnywhere("Bar", fresh), fresh->Find("Bar"));
  EXPECT_EQ(scenes::FindAnywhere("Panel/Wipe", fresh), fresh->Find("Panel/Wipe"));
  EXPECT_FALSE(scenes::FindAnywhere("Wipe"));  // hidden parts of others do not count
  old->Find("Panel")->SetActive(true);
  // The asking screen's own part wins even though it is hidden and the one in old is now visible.
  EXPECT_EQ(scenes::FindAnywhere("Wipe", fresh), fresh->Find("Panel/Wipe"));
  EXPECT_EQ(scenes::FindAnywhere("Wipe"), old->Find("Panel/Wipe"));
}

}  // namespace
}  // namespace engine
