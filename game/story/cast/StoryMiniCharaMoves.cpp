// Where a small figure stands, walks and looks.
#include <cmath>
#include <numbers>

#include "game/story/cast/StoryMiniChara.h"

namespace game {

namespace {

constexpr float WALK_TURN = 90;  // degrees in a sixtieth of a second
constexpr Vec3 AWAY{0, 180, 0};  // mirrored

// fmod keeps the sign, hence the second step: -450 leaves -90 and becomes 270, while 360 becomes
// 0.
float Wrapped(float degrees) {  // 0 up to 360
  const float rest = std::fmod(degrees, 360.0f);
  return rest < 0 ? rest + 360 : rest;
}

}  // namespace

// nowPosition_ is the place of rest and is kept even without a node. UpdateShake adds its offset
// to it, so the node should not be moved for good by any other way.
void StoryMiniChara::Place(Vec3 position) {
  nowPosition_ = position;
  if (obj_) obj_->SetLocalPosition(position);
}

// --- Walking ---

void StoryMiniChara::SetPos(float x, float y) {
  // Calls off a walk under way as well as a reserved one; otherwise the next update would pull the
  // figure off its new place. The depth follows y.
  isMoveFlag_ = isReservationMoveFlag_ = isMoveaArivalFlag_ = false;
  Place({x, y, y});
}

// Replaces any earlier move, and a reserved one halts a walk under way. The starting point is
// noted only if the walk begins now; a reserved one notes it when it is started.
void StoryMiniChara::SetMove(float x, float y, float speed, bool reservation, int motion_id) {
  targetPosition_ = {x, y, 0};
  moveSpeed_ = speed;
  moveType_ = MOVE_TYPE_SPEED;
  moveMotionID_ = motion_id;
  isReservationMoveFlag_ = reservation;
  isMoveFlag_ = !reservation;
  isMoveaArivalFlag_ = false;
  if (isMoveFlag_) beforePosition_ = nowPosition_;
}

void StoryMiniChara::StartReservationMove(float speed, bool flash) {
  if (!isReservationMoveFlag_) return;
  isReservationMoveFlag_ = false;
  if (flash) {
    const Vec2 way = Vec2(targetPosition_) - Vec2(nowPosition_);
    // A way of zero has no direction and would come out as 0 degrees, so it is skipped. With a
    // time of 1 the step is 90 * 60 = 5400 degrees, enough to finish the turn in one go.
    if (way != Vec2(0)) LetDir(GetDirection(way), WALK_TURN, 1);
    // No walk follows that could show the new side later.
    TurnSide();
    SetPos(targetPosition_.x, targetPosition_.y);
  } else {
    moveSpeed_ = speed;
    moveType_ = MOVE_TYPE_SPEED;
    isMoveFlag_ = true;
  }
  beforePosition_ = nowPosition_;
}

// The speed follows from the time: UpdateMove places the figure by the share of sec that has gone
// by, counted from beforePosition_. With flash it is only set down, without turning.
void StoryMiniChara::StartReservationMove_Time(float sec, bool flash) {
  if (!isReservationMoveFlag_) return;
  isReservationMoveFlag_ = false;
  if (flash) {
    Place(targetPosition_.x, targetPosition_.y);
    return;
  }
  moveSec_ = sec;
  moveType_ = MOVE_TYPE_SEC;
  moveElapsedSec_ = 0;
  beforePosition_ = nowPosition_;
  isMoveFlag_ = true;
}

// Sets the figure exactly on the target, whatever the last step would have given, and ends the
// walking motion that UpdateMove keeps up.
void StoryMiniChara::Arrive() {
  Place(targetPosition_.x, targetPosition_.y);
  isMoveFlag_ = false;
  isMoveaArivalFlag_ = true;
  EndAction();
}

void StoryMiniChara::UpdateMove(float time) {
  if (!isMoveFlag_) return;
  const Vec2 before = nowPosition_, target = targetPosition_, start = beforePosition_;
  bool isThere;
  Vec2 place;
  if (moveType_ == MOVE_TYPE_SEC) {
    moveElapsedSec_ += time;
    // Tested before the division, so a time of 0 arrives at once. Otherwise the place is reckoned
    // from the start and not from the last place: 0.5 of 2 seconds on a way of 100 gives 25.
    isThere = moveElapsedSec_ >= moveSec_;
    place = isThere ? target : start + (target - start) * (moveElapsedSec_ / moveSec_);
  } else {
    const Vec2 way = target - before;
    const float distance = glm::length(way), step = moveSpeed_ * time;
    // The last step is cut short so that it cannot overshoot: with 10 to go and a step of 4, 6 and
    // then 2 remain, and the next update arrives. The test for 0 also protects the division.
    isThere = distance < step || distance == 0;
    place = isThere ? target : before + way / distance * step;
  }
  if (place != before) LetDir(GetDirection(place - before), WALK_TURN, time);
  if (isThere) {
    Arrive();
    return;
  }
  Place(place.x, place.y);
  isActionFlag_ = true;
  isActionLoopFlag_ = false;
  isActionLoopCnt_ = 0;
  // Only when the walk begins; resetting the timer in each update would hold the motion at its
  // start.
  if (nowMotionID_ != MOTION_TYPE_MOVE) motionTimer_ = 0;
  nowMotionID_ = MOTION_TYPE_MOVE;
  nextMotionID1_ = nextMotionID2_ = MOTION_TYPE_DEFAULT_STAND;
}

// --- Directions ---

float StoryMiniChara::GetDirection(int id) {
  return id > MC_DIRECTION_N && id <= MC_DIRECTION_NW ? (id - MC_DIRECTION_N) * 45.0f : 0;
}

// Each direction reaches 22.5 degrees to either side, so 100 becomes the one at 90. North lies
// across the seam between 360 and 0 and is what remains: 350 fits none of the others.
int StoryMiniChara::GetDirectionID(float degree) {
  for (int id = MC_DIRECTION_NE; id <= MC_DIRECTION_NW; ++id) {
    if (std::abs(degree - GetDirection(id)) < 22.5f) return id;
  }
  return MC_DIRECTION_N;
}

// With x as the first argument, 0 points up the stage and the angle grows clockwise: (1, 0) gives
// 90 and (-1, 0) gives 270.
float StoryMiniChara::GetDirection(Vec2 way) {
  return Wrapped(std::atan2(way.x, way.y) * 180 / std::numbers::pi_v<float>);
}

void StoryMiniChara::Face(int direction_id, float degree) {
  nowDirectionID_ = direction_id;
  nowDirection_ = degree;
  if (dirArrowSprite_) dirArrowSprite_->GetNode()->SetLocalAngles({0, 0, -degree});
}

void StoryMiniChara::SetDirection(int direction_id) {
  isTurnFlag_ = false;  // or it would turn on to where it was to look before
  Face(direction_id, GetDirection(direction_id));
}

void StoryMiniChara::SetDirection(Vec2 target_pos) {
  SetDirection(GetDirectionID(GetDirection(target_pos - Vec2(nowPosition_))));
}

// Takes the shorter way round: from 350 to 10 the rest is 20, from 10 to 350 it is 340 and becomes
// -20. A speed of 5 makes 5 degrees in a sixtieth of a second. A rest smaller than the step lands
// exactly on dir.
void StoryMiniChara::LetDir(float dir, float speed, float time) {
  float rest = Wrapped(dir - nowDirection_);
  if (rest > 180) rest -= 360;
  const float step = speed * 60 * time;
  const float next = std::abs(rest) < step ? dir : nowDirection_ + std::copysign(step, rest);
  Face(GetDirectionID(next), next);
}

void StoryMiniChara::SetTurn(int dir, float speed, bool reservation) {
  targetDirection_ = GetDirection(dir);
  turnSpeed_ = speed;
  isReservationTurnFlag_ = reservation;
  isTurnFlag_ = !reservation;
}

void StoryMiniChara::SetTurnAngle(float dir, float speed, bool reservation) {
  SetTurn(GetDirectionID(dir), speed, reservation);
}

void StoryMiniChara::SetTurn(Vec2 target_pos) {
  ShowSide(GetDirection(target_pos - Vec2(nowPosition_)) > 180);
}

void StoryMiniChara::StartReservationTurn(float speed, bool flash) {
  if (!isReservationTurnFlag_) return;
  isReservationTurnFlag_ = false;
  if (flash) {
    Face(GetDirectionID(targetDirection_), targetDirection_);
  } else {
    turnSpeed_ = speed;
    isTurnFlag_ = true;
  }
}

void StoryMiniChara::UpdateTurn(float time) {
  if (!isTurnFlag_) return;
  LetDir(targetDirection_, turnSpeed_, time);
  // Comparing floats for equality works because LetDir assigns the target itself in its last step.
  if (nowDirection_ == targetDirection_) isTurnFlag_ = false;
}

// There are two sides to a figure: up and down the stage it keeps the one that it shows.
void StoryMiniChara::TurnSide() {
  const bool looksRight = nowDirectionID_ >= MC_DIRECTION_NE && nowDirectionID_ <= MC_DIRECTION_SE;
  const bool looksLeft = nowDirectionID_ >= MC_DIRECTION_SW && nowDirectionID_ <= MC_DIRECTION_NW;
  if (dirLeftFlag_ ? !looksRight : !looksLeft) return;
  dirLeftFlag_ = looksLeft;
  ShowSide(dirLeftFlag_);
}

void StoryMiniChara::ShowSide(bool isLeft) {
  if (spine_) spine_->m_Transform->SetLocalAngles(isLeft ? AWAY : Vec3(0));  // drawn looking right
}

// --- Shaking ---

void StoryMiniChara::Shake::Start(int count, float seconds, float width) {
  *this = {count, 0, seconds, width};
}

// Each of the num swings is one full sine wave lasting time seconds, reaching half the distance to
// either side: 5 for a distance of 10. The end of a swing is tested before the division, so a time
// of 0 never divides.
float StoryMiniChara::Shake::Step(float seconds) {
  if (num < 1) return 0;
  timer += seconds;
  if (timer >= time) {
    timer = 0;
    --num;
    return 0;
  }
  return std::sin(2 * std::numbers::pi_v<float> * timer / time) * distance / 2;
}

void StoryMiniChara::SetShakeX(int num, float speed, float distance) {
  shakeX_.Start(num, speed, distance);
  isShakeFlag_ = true;
}

void StoryMiniChara::SetShakeY(int num, float speed, float distance) {
  shakeY_.Start(num, speed, distance);
  isShakeFlag_ = true;
}

void StoryMiniChara::UpdateShake(float time) {
  if (!isShakeFlag_) return;
  const Vec3 offset{shakeX_.Step(time), shakeY_.Step(time), 0};
  // Read after both steps, which count the swings down. A finished shake gives an offset of 0, so
  // the last update puts the node back on its place of rest.
  isShakeFlag_ = shakeX_.num > 0 || shakeY_.num > 0;
  if (obj_) obj_->SetLocalPosition(nowPosition_ + offset);
}

}  // namespace game
