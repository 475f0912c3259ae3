/*
 * Tests how scene nodes call their components, find and destroy children, and place themselves and
 * their rectangles below parents. In the callback tests, Caller components write each call into
 * one shared string, which Take hands over and empties, so a check sees only what happened since
 * the last Take. Every test starts with an empty string and ends with scenes::End, which keeps its
 * nodes out of the next test.
 */
#include "engine/scene/Node.h"

#include <gtest/gtest.h>

#include "engine/scene/Frame.h"
#include "engine/scene/Scenes.h"

namespace engine {
namespace {

std::string calls;

class Caller : public Component {
 public:
  void OnCreated() override { calls += GetNode()->Name() + ":created "; }
  void OnActivated() override { calls += GetNode()->Name() + ":on "; }
  void OnDeactivated() override { calls += GetNode()->Name() + ":off "; }
  void OnStart() override { calls += GetNode()->Name() + ":start "; }
  void OnUpdate() override { calls += GetNode()->Name() + ":update "; }
  void OnAfterFrame() override { calls += GetNode()->Name() + ":after "; }
  void OnDestroyed() override { calls += "destroyed "; }
};

class NodeTest : public testing::Test {
 protected:
  void SetUp() override { calls.clear(); }
  void TearDown() override { scenes::End(); }
  static std::string Take() { return std::exchange(calls, {}); }
};

void ExpectNear(Vec3 a, Vec3 b) {
  EXPECT_LT(glm::length(a - b), 1e-3f) << a.x << " " << a.y << " " << a.z;
}

// An inactive parent holds back even OnCreated, so the first frame logs nothing. Once top is
// active, creation runs from the child up and activation from the parent down.
TEST_F(NodeTest, CallbacksFollowTheEffectiveFlagAndTheSwitch) {
  Ref<Node> top = Node::Create("top");
  top->SetActive(false);
  Ref<Node> part = Node::Create("part", top);
  top->Add<Caller>();
  Ref<Caller> inner = part->Add<Caller>();
  frame::Run(0.03f);
  EXPECT_EQ(Take(), "");

  top->SetActive(true);
  EXPECT_EQ(Take(), "part:created top:created top:on part:on ");
  // Switched off before its first frame, part gets no start; that comes in the first frame after
  // it is enabled again, while top is not started twice.
  inner->SetEnabled(false);
  frame::Run(0.03f);
  EXPECT_EQ(Take(), "part:off top:start top:update top:after ");
  inner->SetEnabled(true);
  top->SetActive(true);  // as it is
  frame::Run(0.03f);
  EXPECT_EQ(Take(), "part:on part:start top:update part:update top:after part:after ");

  top->SetActive(false);
  EXPECT_EQ(Take(), "top:off part:off ");
  // Below an inactive parent the switch changes nothing effective, so no callback comes, and
  // activating top then leaves part out.
  inner->SetEnabled(false);
  top->SetActive(true);
  EXPECT_EQ(Take(), "top:on ") << "what is switched off unseen stays off";
  inner->SetEnabled(true);
  Take();
  // Destroy sends the off calls and empties the references at once, but OnDestroyed waits for the
  // next frame.
  Destroy(top);
  EXPECT_EQ(Take(), "top:off part:off ");
  EXPECT_FALSE(part);
  EXPECT_FALSE(inner);
  frame::Run(0.03f);
  EXPECT_EQ(Take(), "destroyed destroyed ");
}

TEST_F(NodeTest, RebuildsAListWithEqualNamesInOneCall) {
  Ref<Node> list = Node::Create("list");
  Ref<Node> old = Node::Create("LIST1", list);
  Node::Create("LIST2", list);
  for (Ref<Node>& row : list->Children()) Destroy(row);
  EXPECT_EQ(list->ChildCount(), 0);
  // Destroyed rows have already left the child list, so the new row can take the old name and Find
  // does not meet the old one.
  Ref<Node> fresh = Node::Create("LIST1", list);
  Node::Create("icon ", fresh);
  EXPECT_FALSE(old);
  EXPECT_EQ(list->Find("LIST1"), fresh);
  EXPECT_FALSE(list->Find("LIST2"));
  // Surplus slashes are skipped, but the blank at the end of "icon " belongs to the name.
  EXPECT_TRUE(list->Find("/LIST1//icon /"));
  EXPECT_FALSE(list->Find("LIST1/icon"));
  EXPECT_EQ(list->Find(""), list);
}

TEST_F(NodeTest, KeepsItsPlaceBelowAnotherParent) {
  Ref<Node> first = Node::CreateWithRect("first"), second = Node::CreateWithRect("second");
  first->SetLocalPosition({3, 4, 5});
  first->SetLocalScale(0.01f);
  second->SetLocalAngles({0, 180, 30});
  second->SetLocalScale({0.26f, 0.26f, 0.5f});
  second->SetSizeDelta({1334, 750});
  Ref<Node> button = Node::CreateWithRect("button", first);
  button->SetAnchorMin({0, 0});
  button->SetAnchorMax({1, 0});
  button->SetAnchoredPosition({20, 7});
  button->SetLocalAngles({0, 0, 45});
  // The position alone would not reveal a wrong turn, scale or size; a corner does.
  const Vec3 position = button->Position(), corner = button->ToWorld(Vec3(button->Area().Max(), 0));
  button->SetParent(second, Keep::PLACE);
  ExpectNear(button->Position(), position);
  ExpectNear(button->ToWorld(Vec3(button->Area().Max(), 0)), corner);
  button->SetParent(first, Keep::PLACE);
  // The rectangle of first spans 100 by 100 around its middle, so its lower edge is at -50 and the
  // button 7 above it. The width is the parent's 100 plus 100 of its own.
  ExpectNear(button->LocalPosition(), {20, 7 - 50, 0});
  ExpectNear(button->LocalScale(), Vec3(1));
  EXPECT_NEAR(button->Width(), 200, 1e-2);
}

TEST_F(NodeTest, AnglesAndPointsSurviveAScaleOfZero) {
  Ref<Node> parent = Node::Create("parent"), part = Node::Create("part", parent);
  parent->SetLocalAngles({0, 180, 0});
  parent->SetLocalScale({0.26f, 0.26f, 0});
  part->SetLocalPosition({1, 2, 3});
  EXPECT_NEAR(part->Angles().y, 180, 0.01);
  // Scaling gives (0.26, 0.52, 0), and the half turn about y flips x. On the way back, the
  // flattened z cannot be divided out and becomes 0.
  ExpectNear(part->Position(), {-0.26f, 0.52f, 0});
  ExpectNear(parent->ToLocal({-0.52f, 0.52f, 7}), {2, 2, 0});
  // A quaternion of zeros counts as no rotation, so only the parent's half turn remains.
  part->SetLocalRotation(Rotation(0, 0, 0, 0));
  EXPECT_NEAR(part->Angles().y, 180, 0.01);
}

TEST_F(NodeTest, RectanglesFollowParentsAndOffsets) {
  Ref<Node> canvas = Node::CreateWithRect("canvas"), panel = Node::CreateWithRect("panel", canvas);
  canvas->SetSizeDelta({1000, 500});
  panel->SetAnchorMin({0, 0});
  panel->SetAnchorMax({1, 1});
  panel->SetOffsetMin({20, 10});
  panel->SetOffsetMax({-20, -30});
  // The size delta is the upper offset minus the lower one: -20 - 20 and -30 - 10. The edges lie
  // at -240 and 220, hence the middle at -10.
  EXPECT_EQ(panel->SizeDelta(), Vec2(-40, -40));
  EXPECT_EQ(panel->Area().Size(), Vec2(960, 460));
  ExpectNear(panel->LocalPosition(), {0, -10, 0});
  canvas->SetWidth(600);
  EXPECT_EQ(panel->Width(), 560);
  // The anchored offset (0, -10) stays, but is now measured from the parent's upper left corner,
  // so the rectangle itself moves. Area counts from the pivot, which puts its lower edge at -460.
  panel->SetPivot({0, 1});
  ExpectNear(panel->LocalPosition(), {-300, 250 - 10, 0});
  EXPECT_EQ(panel->Area().y, -460);
}

TEST_F(NodeTest, ErrorsEndOnlyTheirCallback) {
  struct Faulty : Component {
    void OnUpdate() override { GetNode()->Find("missing")->SetActive(true); }
  };
  Ref<Node> node = Node::Create("node");
  node->Add<Faulty>();
  node->Add<Caller>();
  // Drops the creation and activation calls, so that only the frames are compared.
  Take();
  frame::Run(0.03f);
  frame::Run(0.03f);
  EXPECT_EQ(Take(), "node:start node:update node:after node:update node:after ");
}

TEST_F(NodeTest, WhatCouldNotBeCreatedIsNotCalledAgain) {
  struct HalfMade : Caller {
    // Being a Caller, this component would log any later callback; the empty string at the end
    // shows that a failed OnCreated is followed by none, not even OnDestroyed.
    void OnCreated() override { GetNode()->Find("missing")->SetActive(true); }
  };
  Ref<Node> node = Node::Create("node");
  node->Add<HalfMade>();
  frame::Run(0.03f);
  node->SetActive(false);
  node->SetActive(true);
  frame::Run(0.03f);
  Destroy(node);
  frame::Run(0.03f);
  EXPECT_EQ(Take(), "");
}

}  // namespace
}  // namespace engine
