// How small figures move. Without a figure each motion takes half a second.
#include "game/story/cast/StoryMiniChara.h"

#include <gtest/gtest.h>

namespace game {
namespace {

using Actor = StoryMiniChara;

constexpr float FRAME = 1 / 60.0f;

// Half a second is 30 steps of FRAME. The tests look shortly before and shortly after a change is
// due, so rounding in the added times does not matter.
struct StoryMiniCharaTest : testing::Test {
  StoryMiniCharaTest() { actor.SetChara(7, 7, 1, 0, Actor::MC_DIRECTION_N, 0, 0, false); }
  void Run(int frames) {
    while (frames-- > 0) actor.Update(FRAME, 0.2f);
  }

  Actor actor;
};

TEST_F(StoryMiniCharaTest, KnowsTheEightDirections) {
  // Each direction covers 45 degrees around its middle. Exactly on a border, as at 67.5, the
  // answer is 1, and so it is out of range: 445 is not taken as 85, which would give 3.
  const std::pair<float, int> ids[] = {{0, 1},   {22.5f, 1},  {23, 2},  {45, 2},  {67.5f, 1}, {90, 3},
                                       {180, 5}, {337.5f, 1}, {315, 8}, {359, 1}, {-10, 1},   {445, 1}};
  for (const auto& [degree, id] : ids) EXPECT_EQ(Actor::GetDirectionID(degree), id) << degree;
  // Ids run from 1 in steps of 45 degrees; 0 and 9 lie outside and give 0.
  for (const auto& [id, degree] : {std::pair(0, 0), {1, 0}, {3, 90}, {8, 315}, {9, 0}})
    EXPECT_EQ(Actor::GetDirection(id), degree) << id;
  EXPECT_FLOAT_EQ(Actor::GetDirection(engine::Vec2(-2, 0)), 270);
}

TEST_F(StoryMiniCharaTest, TurnsTheShorterWay) {
  // From 0 to 270 the short way is 90 degrees down, at 5 a frame 18 frames. The angle goes below
  // zero on the way and becomes 270 only at the end; the id changes then too.
  actor.SetTurn(Actor::MC_DIRECTION_W, 5, false);
  Run(17);
  EXPECT_NEAR(actor.nowDirection_, -85, 0.01f);
  EXPECT_EQ(actor.nowDirectionID_, Actor::MC_DIRECTION_N);
  Run(2);
  EXPECT_EQ(actor.nowDirection_, 270);
  EXPECT_FALSE(actor.isTurnFlag_);

  // Half a circle at 5 degrees a frame takes 36 frames.
  actor.SetTurn(Actor::MC_DIRECTION_E, 5, false);
  Run(35);
  EXPECT_TRUE(actor.dirLeftFlag_) << "the other side shows when the turn is over";
  Run(2);
  EXPECT_EQ(actor.nowDirection_, 90);
  EXPECT_FALSE(actor.dirLeftFlag_);

  actor.SetTurn(Actor::MC_DIRECTION_W, 5, false);
  Run(2);
  // A direction set in the middle of a turn ends the turn, or the next frames would move on from
  // it.
  actor.SetDirection(Actor::MC_DIRECTION_S);
  Run(2);
  EXPECT_EQ(actor.nowDirection_, 180) << "it looks there at once, and keeps to it";
}

TEST_F(StoryMiniCharaTest, WalksAtItsSpeedAndThenStands) {
  // 300 a second is 5 a frame, so 150 takes 30 frames and 29 of them reach 145.
  actor.SetMove(150, 0, 300, false, Actor::MOTION_TYPE_MOVE);
  Run(29);
  EXPECT_NEAR(actor.nowPosition_.x, 145, 0.01f);
  EXPECT_EQ(actor.nowMotionID_, Actor::MOTION_TYPE_MOVE);
  Run(2);
  EXPECT_EQ(actor.nowPosition_.x, 150);
  EXPECT_TRUE(actor.isMoveaArivalFlag_);
  EXPECT_EQ(actor.nowMotionID_, Actor::MOTION_TYPE_DEFAULT_STAND);
  EXPECT_EQ(actor.nowDirectionID_, Actor::MC_DIRECTION_E) << "still looks where it went";
}

TEST_F(StoryMiniCharaTest, KeepsWhatIsReservedUntilItsStart) {
  actor.SetMove(-80, 60, 1, true, Actor::MOTION_TYPE_MOVE);
  Run(10);
  EXPECT_EQ(actor.nowPosition_.x, 0);
  // The time given here decides, not the speed from SetMove. After 60 of 120 frames it is halfway,
  // and z follows y to 30.
  actor.StartReservationMove_Time(2, false);
  Run(60);
  EXPECT_NEAR(actor.nowPosition_.x, -40, 0.01f);
  EXPECT_NEAR(actor.nowPosition_.z, 30, 0.01f) << "what stands higher up lies further back";
  actor.CompulsionFinish();
  EXPECT_EQ(actor.nowPosition_.y, 60);

  actor.SetMove(500, 60, 1, true, Actor::MOTION_TYPE_MOVE);
  // With true it arrives at once, and still turns to where it went.
  actor.StartReservationMove(1, true);
  EXPECT_EQ(actor.nowPosition_.x, 500);
  EXPECT_EQ(actor.nowDirectionID_, Actor::MC_DIRECTION_E);
}

TEST_F(StoryMiniCharaTest, RepeatsActionsAndGoesBack) {
  constexpr int DRINK = Actor::MOTION_TYPE_DRINK, STAND = Actor::MOTION_TYPE_DEFAULT_STAND;
  // The motion plays once more than it is repeated, 30 frames each time: with 2 repeats it is
  // checked at 88 and at 92 frames.
  for (const int repeats : {0, 1, 2}) {
    actor.SetAction(DRINK, STAND, true, false, repeats);
    Run(30 * (repeats + 1) - 2);
    EXPECT_EQ(actor.nowMotionID_, DRINK) << repeats;
    Run(4);
    EXPECT_EQ(actor.nowMotionID_, STAND) << repeats;
    EXPECT_FALSE(actor.isActionFlag_);
  }
  actor.SetAction(DRINK, STAND, false, false, 0);
  EXPECT_EQ(actor.nowMotionID_, STAND) << "it waits for its turn";
  actor.EndAction();
  EXPECT_EQ(actor.nowMotionID_, DRINK) << "unless somebody is in a hurry";
  actor.SetAction(DRINK, DRINK, true, true, 0);
  Run(200);
  actor.EndAction();
  EXPECT_EQ(actor.nowMotionID_, DRINK) << "endless";
}

TEST_F(StoryMiniCharaTest, LeavesWhenItHasFadedOut) {
  actor.SetReservationErase();
  // 0.3 seconds are 18 frames. The figure goes only because leaving was reserved before the fade.
  actor.SetFadeOut(0.3f);
  Run(17);
  EXPECT_TRUE(actor.useFlag_);
  Run(2);
  EXPECT_FALSE(actor.useFlag_);

  actor.SetUseFlag(true);
  actor.SetReservationErase();
  // Setting the flag again drops the reservation, so the fade that follows no longer removes the
  // figure.
  actor.SetUseFlag(true);
  actor.SetFadeOut(0);
  Run(1);
  EXPECT_TRUE(actor.useFlag_) << "it was called back";
}

TEST_F(StoryMiniCharaTest, SpeaksForSoLongUnlessItsMouthIsShut) {
  actor.SetVoice(1);
  actor.SetMouthType(Actor::MOUTH_DEFAULT);
  // The shut mouth does not use up the voice: after these two seconds it still speaks for its full
  // 60 frames once the type changes.
  Run(120);
  EXPECT_FALSE(actor.IsTalkMouth());
  actor.SetMouthType(Actor::MOUTH_NORMAL);
  Run(58);
  EXPECT_TRUE(actor.IsTalkMouth());
  Run(4);
  EXPECT_FALSE(actor.IsTalkMouth());
}

}  // namespace
}  // namespace game
