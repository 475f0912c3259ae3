/*
 * Moves one attack in steps and checks that it covers the way in the time it has left and stops at
 * its target.
 */
#include "game/battle/stage/AttackObject.h"

#include <gtest/gtest.h>

#include "engine/scene/Scenes.h"

namespace game {
namespace {

TEST(AttackObjectTest, FliesByTheBattlesClockAndNeverPastItsTarget) {
  const Ref<Node> node = Node::Create("Attack", nullptr);
  CharaAttackObject attack(node, nullptr, 0, 0, {9, 0, 0}, 1, 0);
  attack.Update(0.1f, 1, false);
  EXPECT_EQ(node->Position().x, 0);
  attack.Update(0.1f, 1, true);
  // The step before moved nothing but used up 0.1 of the flight's 1 second, so this one covers 0.1
  // / 0.9 of the way: 9 × 0.1 / 0.9 = 1.
  EXPECT_NEAR(node->Position().x, 1, 0.001);
  attack.Update(0.8f, 1, true);
  EXPECT_EQ(node->Position().x, 9);
  attack.Update(0.8f, 1, true);
  EXPECT_EQ(std::pair(node->Position().x, attack.m_HitTimeLast), std::pair(9.f, 0.f));
  scenes::End();
}

}  // namespace
}  // namespace game
