/*
 * Plays small animations on a tree of two nodes and checks what the animator writes to them and
 * what time it reports. The fixture steps frames of fixed length, so the expected positions and
 * times can be worked out from the keys. Further tests check the messages for faulty files and
 * play randomly damaged ones.
 */
#include "engine/animation/Animator.h"

#include <gtest/gtest.h>

#include "engine/render/Camera.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Image.h"
#include "tests/engine/Damage.h"

namespace engine {
namespace {

// Key times count thirtieths of a second, while the animator's own time is a share of the state:
// 10 is the end of "In", which is time 1.
constexpr const char* PANEL = R"(<animation>
  <state name="In"><part path="Window" x="0 -100, 10 0 linear" alpha="0 0, 5 1"/></state>
  <state name="Out"><part path="Window" ease="linear" x="0 0, 10 300" scale="0 1, 10 0.5 2"/></state>
  <state name="Blink" loop="true"><part path="Mark" turn="0 0, 20 180 linear" active="0 true, 10 false"/></state>
  <state name="Shake"><part path="Mark" Animator.speed="0 2, 10 4 linear"/></state>
  <state name="Nothing"/>
</animation>)";

class AnimatorTest : public testing::Test {
 protected:
  AnimatorTest() {
    m_Top = Node::Create("Top");
    m_Window = Node::CreateWithRect("Window", m_Top);
    m_Window->Add<Image>();
    m_Mark = Node::Create("Mark", m_Top);
    m_Animator = m_Top->Add<Animator>();
    m_Animator->SetAnimation(ReadAnimation(PANEL, "panel"));
  }
  ~AnimatorTest() override { scenes::End(); }
  void Frames(int count) {
    // One frame is exactly one unit of the key times.
    for (; count > 0; --count) frame::Run(1.0f / 30);
  }
  float X() const { return m_Window->AnchoredPosition().x; }

  Ref<Node> m_Top, m_Window, m_Mark;
  Ref<Animator> m_Animator;
};

TEST_F(AnimatorTest, PlayingTakesEffectInTheCall) {
  Frames(1);
  EXPECT_TRUE(m_Animator->IsIn("In"));  // the first state starts by itself
  EXPECT_EQ(X(), -100);
  // The second argument is the share of the state to start from, so 1 shows the last keys at once.
  m_Animator->Play("Out", 1);
  EXPECT_EQ(X(), 300);
  EXPECT_EQ(m_Animator->Time(), 1);
  EXPECT_EQ(m_Window->LocalScale().y, 2);

  // What has ended does not leave its time to the next state.
  m_Animator->Play("In", 0);
  EXPECT_LT(m_Animator->Time(), 1);
  Frames(5);
  // Five of ten units are halfway from -100 to 0.
  EXPECT_NEAR(X(), -50, 1e-3f);
  // Without a start time, playing the state that already runs does not restart it.
  m_Animator->Play("In");
  EXPECT_NEAR(X(), -50, 1e-3f);

  Frames(10);
  // Fifteen frames of a state of ten: the time runs on past the end.
  EXPECT_NEAR(m_Animator->Time(), 1.5f, 1e-3f);
  m_Window->SetAnchoredX(7);  // it no longer writes
  Frames(5);
  EXPECT_EQ(X(), 7);
  m_Animator->Play("In");
  EXPECT_NEAR(m_Animator->Time(), 2, 1e-3f);
}

TEST_F(AnimatorTest, NoWaitHangsOnWhatIsMissing) {
  // Code that waits for a state to end must get through when the state is empty, unknown or
  // hidden, or when there is no animation at all. In all these cases the time has to be past 1.
  m_Animator->Play("Nothing", 0);
  EXPECT_GT(m_Animator->Time(), 1.1f);
  m_Animator->Play("Nowhere", 0);
  EXPECT_GT(m_Animator->Time(), 1.1f);
  m_Animator->Play("In", 0);
  m_Top->SetActive(false);
  EXPECT_GT(m_Animator->Time(), 1.1f);
  m_Animator->Play("Out", 0);
  EXPECT_GT(m_Animator->Time(), 1.1f);
  Ref<Animator> empty = m_Window->Add<Animator>();
  empty->Play("In", 0);
  EXPECT_GT(empty->Time(), 1.1f);
}

TEST_F(AnimatorTest, HidingBeginsAnewUnlessTheStateIsKept) {
  m_Animator->Play("Out", 0.5f);
  m_Top->SetActive(false);
  m_Top->SetActive(true);
  // Hiding drops the state, and the next frame starts the first one again.
  EXPECT_EQ(m_Animator->State(), "");
  EXPECT_EQ(m_Animator->Time(), 0);
  Frames(1);
  EXPECT_TRUE(m_Animator->IsIn("In"));

  m_Animator->Play("Out", 0.5f);
  m_Animator->SetKeepsState(true);
  m_Top->SetActive(false);
  // Frames that pass while the node is hidden add nothing to the kept time.
  Frames(3);
  m_Top->SetActive(true);
  EXPECT_TRUE(m_Animator->IsIn("Out"));
  EXPECT_EQ(m_Animator->Time(), 0.5f);

  // Switched off it stands still and writes nothing.
  m_Animator->SetEnabled(false);
  m_Window->SetAnchoredX(7);
  Frames(3);
  EXPECT_EQ(m_Animator->Time(), 0.5f);
  EXPECT_EQ(X(), 7);
  m_Animator->SetEnabled(true);
  Frames(1);
  // One frame of ten adds 0.1 to 0.5. The frames spent switched off are not caught up.
  EXPECT_NEAR(m_Animator->Time(), 0.6f, 1e-4f);
}

TEST_F(AnimatorTest, SpeedLoopsFlagsAndOwnFields) {
  m_Animator->SetSpeed(0);
  m_Animator->Play("Blink", 345.25f);  // from the game clock, so that all panels blink in step
  Frames(5);
  // A looping state keeps only the fraction of its start time. A quarter of 180 degrees is 45.
  EXPECT_EQ(m_Animator->Time(), 0.25f);
  EXPECT_EQ(m_Mark->LocalAngles().z, 45);
  m_Animator->SetSpeed(2);
  Frames(4);
  // At speed 2, four frames are 8 of 20 units, which adds 0.4. That is past key 10, so the mark is
  // off.
  EXPECT_NEAR(m_Animator->Time(), 0.65f, 1e-4f);
  EXPECT_FALSE(m_Mark->Active());
  Frames(4);
  // The time counts on over the rounds, while the keys are read from the fraction: 1.05 is unit 1
  // of the second round.
  EXPECT_NEAR(m_Animator->Time(), 1.05f, 1e-4f);
  EXPECT_TRUE(m_Mark->Active());
  Frames(5);
  EXPECT_FALSE(m_Mark->Active()) << "the second round";

  Ref<Animator> mark = m_Mark->Add<Animator>();
  m_Animator->SetFlag("Shake", true);
  m_Animator->SetFlag("Pressed", true);  // no such state
  // A flag named like a state plays it, and one without a state changes nothing.
  EXPECT_TRUE(m_Animator->IsIn("Shake"));
  m_Animator->Play("Shake", 0.5f);
  // Halfway between the keys 2 and 4, written to the animator on the mark itself.
  EXPECT_EQ(mark->Speed(), 3);
}

TEST(AnimationFileTest, FaultsNameTheirLine) {
  const std::pair<const char*, const char*> cases[] = {
      {"<animation>\n<state name='A'>\n<part y='0 1, 5'/></state></animation>",
       "file:3: y: \"5\": expected 1 numbers after the time"},
      {"<animation><state name='A'/>\n<state name='A'/></animation>", "file:2: a second state A"},
      {"<animation><state name='A'>\n<part alpha='0 1 quickly'/></state></animation>",
       "file:2: alpha: \"0 1 quickly\": expected 1 numbers after the time"},
      {"<animation><state name='A'>\n<part Blur.sizes='0 1'/></state></animation>",
       "file:2: there is no field Blur.sizes"},
      {"<animation/>", "file:1: an animation needs a state"},
  };
  for (const auto& [xml, fault] : cases) {
    std::vector<std::string> faults = CheckAnimation(xml, "file");
    ASSERT_FALSE(faults.empty()) << xml;
    // Only the first fault is compared, as one mistake may lead to more.
    EXPECT_EQ(faults.front(), fault);
  }
  EXPECT_TRUE(CheckAnimation(PANEL, "file").empty());
}

TEST_F(AnimatorTest, DamagedFilesDoNoHarm) {
  Damage damage;
  int played = 0;
  for (int round = 0; round < 4000; ++round) {
    std::string text = damage(PANEL);
    // A text that the check accepts must also be readable and playable.
    if (!CheckAnimation(text, "damaged").empty()) continue;
    m_Animator->SetAnimation(ReadAnimation(text, "damaged"));
    for (const AnimationState& state : m_Animator->GetAnimation()->states) {
      m_Animator->Play(state.name, 0.3f);
      frame::Run(0.1f);
    }
    ++played;
  }
  // Guards against a test that passes because nearly every text was refused.
  EXPECT_GT(played, 100);
}

}  // namespace
}  // namespace engine
