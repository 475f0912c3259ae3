// How a character comes, goes and moves, step by step.

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/base/Clock.h"
#include "game/story/cast/StoryCharacter.h"

namespace game {

namespace {

// Carries one character through its fades, slides, jumps, swings and moves. The Set functions
// store targets and timers, and Update advances whatever is running, once a frame. Jumps, slides
// and fades add their offsets to initPos_, the resting place, so several can overlap without
// drifting. A move instead runs from where the character is shown to a target, which becomes the
// new initPos_ on arrival.
constexpr float PI = std::numbers::pi_v<float>;
constexpr float SLIDE_WIDTH = 100;  // from which people slide in, and to which they slide out

// Where an effect leads; none for those that only fade.
Vec3 WayOf(StoryCharacter::CharaEffect effect) {
  constexpr int FIRST = static_cast<int>(StoryCharacter::CharaEffect::EFFECT_SLIDE_LEFT);
  const int number = static_cast<int>(effect);
  if (number < FIRST) return Vec3(0);
  constexpr Vec3 WAYS[] = {{-1, 0, 0}, {1, 0, 0}, {0, 1, 0}, {0, -1, 0}};  // the same for each speed
  // Relies on the sliding effects standing last in the enum, in groups of four with these same
  // directions: FIRST + 5 gives 5 % 4 = 1, the way to the right.
  return WAYS[(number - FIRST) % 4];
}

}  // namespace

// --- Place ---

StoryCharacter::Vec3 StoryCharacter::GetPos() const {
  return baseObject_ ? baseObject_->LocalPosition() : Vec3(0);
}

// With init the place becomes the resting one; without it, the next frame that moves anything
// starts from initPos_ again.
void StoryCharacter::SetPos(Vec3 pos, bool init) {
  if (baseObject_) baseObject_->SetLocalPosition(pos);
  if (init) initPos_ = pos;
}

void StoryCharacter::SetPosX(float x) {
  if (baseObject_) baseObject_->SetLocalX(x);
}

void StoryCharacter::SetPosY(float y) {
  if (baseObject_) baseObject_->SetLocalY(y);
}

void StoryCharacter::SetPosZ(float z, bool is_init) {
  if (baseObject_) baseObject_->SetLocalZ(z);
  // SetPos writes all three coordinates from initPos_ during motions, so a depth not kept here is
  // lost with the next one.
  if (is_init) initPos_.z = z;
}

void StoryCharacter::SetAngle(Vec3 degrees) {
  if (baseObject_) baseObject_->SetLocalAngles(degrees);
}

void StoryCharacter::SetScale(float scale) {
  if (baseObject_) baseObject_->SetLocalScale(scale);
}

// --- Motions ---

void StoryCharacter::SetJump(int cnt, float interval, float sec, float height) {
  jumpFlag_ = true;
  m_Jump.Start(cnt, sec);
  jumpHeight_ = height;
  // Zero lets the first jump start at once; the interval only separates one jump from the next.
  nowJumpIntervalTimer_ = 0;
  maxJumpIntervalTimer_ = interval;
}

void StoryCharacter::SetSlide(int cnt, float width, float sec) {
  m_Slide.Start(cnt, sec);
  slideWidth_ = width;
}

void StoryCharacter::SetPendulum(int cnt, float sec, float angle) {
  m_Pendulum.Start(cnt, sec);
  pendulumAngle_ = angle;
}

void StoryCharacter::SetMove(float sec, Vec3 pos, MOVE_EFFECT effect, int effect_cnt, float effect_val,
                             bool isSkip) {
  moveFlag_ = !isSkip;
  if (isSkip) return SetPos(pos, true);
  // Starts from the place shown, not from initPos_, so a move that interrupts another one does not
  // jerk back.
  basePos_ = GetPos();
  targetPos_ = pos;
  nowMoveTimer_ = maxMoveTimer_ = sec;
  moveEffect_ = effect;
  // UpdateMove divides by this count.
  moveEffectCnt_ = std::max(effect_cnt, 1);
  moveEffectVal_ = effect_val;
}

bool StoryCharacter::Repeat::Advance(float seconds) {
  time -= seconds;
  if (time > 0) return true;
  // With count 2 and length 0.5, the first turn to run out leaves count 1 and reloads 0.5; the
  // second leaves 0 and switches off. Both return false, so callers add no offset in that frame.
  isOn = --count >= 1;
  time = isOn ? length : 0;
  return false;
}

float StoryCharacter::FrameTime(bool skipable) const {
  return scene_ ? scene_->GetTime(1, skipable) : clock::FrameSeconds();
}

void StoryCharacter::Update() {
  const float time = FrameTime(true);
  UpdateWuEffectColor();
  Vec3 place = initPos_;
  bool isMoved = false;  // the place is written only while something moves, since screens set it as well
  if (bringFlag_ || eraseFlag_) {
    const bool slides = WayOf(bringFlag_ ? bringEffect_ : eraseEffect_) != Vec3(0);
    // Read before UpdateColorTimer clears the flags, so that the last frame still writes the final
    // place.
    isMoved = bringFlag_ || slides;
    UpdateColorTimer(time, place);
  }
  if (m_Jump.isOn) {
    if (nowJumpIntervalTimer_ > 0) {
      nowJumpIntervalTimer_ -= time;
    } else {
      isMoved = true;
      if (m_Jump.Advance(time))
        place.y += std::sin(m_Jump.Passed() * PI) * jumpHeight_;
      else
        nowJumpIntervalTimer_ = maxJumpIntervalTimer_;
    }
    // Stays true during the pauses between jumps, until the last one has landed.
    jumpFlag_ = m_Jump.isOn;
  }
  if (m_Slide.isOn) {
    isMoved = true;
    if (m_Slide.Advance(time)) place.x += std::sin(m_Slide.Passed() * 2 * PI) * slideWidth_;
  }
  float angle = 0;
  if (m_Pendulum.isOn && m_Pendulum.Advance(time)) {
    angle = std::sin(m_Pendulum.Passed() * 2 * PI) * pendulumAngle_;
  }
  // Written every frame, so a finished swing ends upright. It must precede UpdateMove, which may
  // set an angle of its own.
  SetAngle({0, 0, angle});

  if (moveFlag_)
    UpdateMove(time);
  else if (isMoved)
    SetPos(place, false);
  // Lips and lids keep their speed while the reader hurries.
  ForPictures([blink = FrameTime(false)](StoryCharaImageObject& picture) { picture.Update(blink); });
}

void StoryCharacter::UpdateColorTimer(float time, Vec3& place) {
  nowColorTimer_ = std::max(nowColorTimer_ - time, 0.0f);
  // A fade of no length ends here with 0 instead of dividing by zero.
  const float left = nowColorTimer_ > 0 ? nowColorTimer_ / maxColorTimer_ : 0;
  const float near = std::cos(left * PI / 2);  // 0 when it begins, 1 when it has arrived
  // A new face appears over the old one, which goes when it is covered: else the place behind shone through.
  const bool isCovered = bringFlag_ && crossEraseFlag_;
  if (bringFlag_) {
    Color& color = isSetNewFlag_ ? frontColor : backColor;
    color.a = std::max(color.a, 1 - left);
    // Starts SLIDE_WIDTH short of the place and slows down on arrival: with half the time left,
    // near is 0.71 and about 29 units remain.
    place -= WayOf(bringEffect_) * ((1 - near) * SLIDE_WIDTH);
    bringFlag_ = left > 0;
  }
  if (eraseFlag_) {
    if (!isCovered || left <= 0) backColor.a = std::min(backColor.a, left);
    place += WayOf(eraseEffect_) * (near * SLIDE_WIDTH);
    eraseFlag_ = left > 0;
  }
  ApplyColors();
}

void StoryCharacter::UpdateMove(float time) {
  nowMoveTimer_ -= time;
  // Leaves before the divisions below, so a move of zero seconds is allowed and lands exactly on
  // its target.
  if (nowMoveTimer_ <= 0) {
    moveFlag_ = false;
    return SetPos(targetPos_, true);
  }
  const float passed = 1 - nowMoveTimer_ / maxMoveTimer_;
  Vec3 place = basePos_ + (targetPos_ - basePos_) * std::sin(passed * PI / 2);
  const float each = maxMoveTimer_ / static_cast<float>(moveEffectCnt_);
  // Progress within the current repeat: 1.2 seconds in 3 turns make 0.4 each, and with 0.5 left
  // the remainder is 0.1, so turn is 0.75.
  const float turn = 1 - std::fmod(nowMoveTimer_, each) / each;
  if (moveEffect_ == MOVE_EFFECT::JUMP) place.y += std::sin(turn * PI) * moveEffectVal_;
  if (moveEffect_ == MOVE_EFFECT::PENDULUM) SetAngle({0, 0, std::sin(turn * 2 * PI) * moveEffectVal_});
  SetPos(place, false);
}

}  // namespace game
