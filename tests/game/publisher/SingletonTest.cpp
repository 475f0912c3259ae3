/*
 * Checks that one object of a kind stays, that it is replaced once it is gone, and that lookups of
 * children are remembered. An instance is made on the first call unless a scene has already
 * brought one. Scenes end after each test, so that the next starts without these nodes.
 */
#include "game/publisher/Singleton.h"

#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scenes.h"

namespace game::publisher {
namespace {

class Watcher : public SingletonOf<Watcher> {};
class Guest : public SceneSingletonOf<Guest> {};
class Seat : public Component {};

class SingletonTest : public testing::Test {
 protected:
  void SetUp() override { clock::UseVirtual(0); }
  void TearDown() override { scenes::End(); }
  static void Frame() { frame::Run(1.0f / clock::FRAMES_PER_SECOND); }
};

TEST_F(SingletonTest, OnlyOneOfAKindStays) {
  const Ref<Watcher> watcher = Watcher::Instance();
  ASSERT_TRUE(watcher);
  EXPECT_EQ(watcher->GetNode(), Singleton::Instance());
  // The latecomer is gone by the time Add returns, so the reference to it tests false.
  const Ref<Watcher> second = Node::Create("Second")->Add<Watcher>();
  EXPECT_FALSE(second);
  EXPECT_EQ(Watcher::Instance(), watcher);

  // One that a scene brings before anybody asks is the one, and its successor comes when it is gone.
  const Ref<Guest> brought = Node::Create("Brought")->Add<Guest>();
  EXPECT_EQ(Guest::Instance(), brought);
  Destroy(brought);
  EXPECT_EQ(Guest::Instance()->GetNode(), SceneSingleton::Instance());

  int frames = 0;
  const int listener = Singleton::OnUpdate().Add([&] { ++frames; });
  Frame();
  Singleton::OnUpdate().Remove(listener);
  Frame();
  EXPECT_EQ(frames, 1);
}

TEST_F(SingletonTest, KeptObjectsAreFoundByTheirName) {
  const Ref<Node> first = Node::Create("Reporter"), second = Node::Create("Reporter");
  first->Add<Keeper>();
  second->Add<Keeper>();
  EXPECT_EQ(Keeper::GetInstance("Reporter"), first);
  EXPECT_FALSE(Keeper::GetInstance("Nobody"));
  // The second node of this name was never taken in, so it does not move up when the first one
  // goes.
  Destroy(first);
  EXPECT_FALSE(Keeper::GetInstance("Reporter"));
}

TEST_F(SingletonTest, ACacheLooksOnce) {
  const Ref<Node> hall = Node::Create("Hall");
  const Ref<Node> hidden = Node::Create("Hidden", hall);
  hidden->SetActive(false);
  hidden->Add<Seat>();
  // Inactive children are found too. The first answer is kept for the hall, so the seat added
  // later does not show up.
  EXPECT_EQ(Cache<Seat>::GetComponentsInChildren(*hall).size(), 1u);
  Node::Create("Late", hall)->Add<Seat>();
  EXPECT_EQ(Cache<Seat>::GetComponentsInChildren(*hall).size(), 1u);
}

}  // namespace
}  // namespace game::publisher
