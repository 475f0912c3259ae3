// What a small figure does with its body.
#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "game/assets/Sound.h"
#include "game/assets/data/MSpineBodyMotion.h"
#include "game/master/MasterData.h"
#include "game/story/cast/StoryMiniChara.h"
#include "game/story/data/MStorySeConstData.h"
#include "game/story/stage/StorySoundManager.h"
#include "game/util/ConstData.h"

namespace game {

// Fills a short queue of the present motion and the two after it. With flash the action takes the
// first place, otherwise the second. A figure that stands (10) and is to be happy (8) without
// flash holds 10, 8, 10; TakeNextMotion makes that 8, 10, 10 and then 10, 10, 10, where it rests.
void StoryMiniChara::SetAction(int action_id, int back_motion_id, bool flash, bool loop, int loop_cnt) {
  if (IsResting(action_id)) {
    isActionSeFlag_ = false;
  } else {
    isActionFlag_ = true;
  }
  isActionLoopFlag_ = loop;
  isActionLoopCnt_ = loop_cnt;
  if (flash) {
    // The same motion asked for again keeps its timer, as SetSpinePlay doesn't start it anew
    // either.
    if (nowMotionID_ != action_id) motionTimer_ = 0;
    nowMotionID_ = action_id;
    nextMotionID1_ = back_motion_id;
  } else {
    nextMotionID1_ = action_id;
  }
  nextMotionID2_ = back_motion_id;
}

void StoryMiniChara::EndAction() {
  // An endless action stays, and so does a motion that would only be followed by itself.
  if (isActionLoopFlag_ || nowMotionID_ == nextMotionID1_) return;
  isActionLoopCnt_ = 0;
  TakeNextMotion();
}

void StoryMiniChara::TakeNextMotion() {
  // Only leaving an action lowers the flag. When a resting figure passes into a reserved action,
  // the flag that SetAction raised has to survive.
  if (!IsResting(nowMotionID_)) isActionFlag_ = false;
  motionTimer_ = 0;
  nowMotionID_ = nextMotionID1_;
  nextMotionID1_ = nextMotionID2_;
}

std::string StoryMiniChara::MotionName(int motion_id) const {
  constexpr int OWN_GIFT_MOTIONS = ConstData::Version_1_23_00;  // from then on one for each character
  const auto row = MasterData::Find(&MasterData::mSpineBodyMotion, motion_id);
  if (!row) return "";
  if (motion_id == MOTION_TYPE_GIFT && ConstData::ServerVersion >= OWN_GIFT_MOTIONS) {
    // Character 7 gets the ending _007.
    return Format("{0}_{1:000}", row->motionName, nowCharaID_);
  }
  return row->motionName;
}

void StoryMiniChara::SetSpinePlay(std::string_view anim, bool is_reset, bool is_range, bool is_loop,
                                  float mix) {
  // UpdateMotion calls this every time it runs, so a motion already playing must not start over
  // unless is_reset asks for it.
  if (!is_reset && anim == m_Playing) return;
  m_Playing = anim;
  if (spine_) {
    if (is_range) {
      spine_->m_Spine->PlayRange(anim);
    } else {
      spine_->m_Spine->Play(anim, is_loop, IsInterpolationOff ? 0 : mix);
    }
    ApplyFace();
  }
  if (isFaceDafaultFlag) nowExpressionFaceID_ = -1;
  isFaceDafaultFlag = false;
}

void StoryMiniChara::UpdateMotion(float time, float mix) {
  constexpr float WALK = 300, RUN = 600;  // the speeds for which the motions are drawn, in units a second
  motionTimer_ = std::min(motionTimer_ + time, motionTime_);
  const bool isWalking = nowMotionID_ == MOTION_TYPE_MOVE;
  const std::string motion = MotionName(isWalking ? moveMotionID_ : nowMotionID_);
  const bool loops =
      isWalking || nowMotionID_ == MOTION_TYPE_DEFAULT_STAND || isActionLoopFlag_ || isActionLoopCnt_ > 0;
  if (!motion.empty()) SetSpinePlay(motion, false, false, loops, mix);
  if (spine_) {
    // The feet keep up with the ground, if it moves below them.
    const bool isTimed = moveType_ == MOVE_TYPE_SEC && moveSec_ > 0;
    // A timed move gets its speed from distance and duration: 600 units in 3 seconds make 200. The
    // test of moveSec_ above keeps the division from 0.
    const float speed =
        isTimed ? glm::length(Vec2(targetPosition_ - beforePosition_)) / moveSec_ : moveSpeed_;
    const float strides = moveMotionID_ == MOTION_TYPE_RUN ? RUN : WALK;
    // At 450 units a second a walk plays 1.5 times as fast and a run at 0.75. Slower or faster
    // moves stop at half and double speed, and any other motion plays at 1.
    spine_->m_Spine->TimeScale(isWalking && isMoveFlag_ ? std::clamp(speed / strides, 0.5f, 2.f) : 1);
    // The length comes from the motion that really plays; with no entry the last known length
    // stays in force.
    if (const SkeletonEntryPtr entry =
            spine_->m_Spine->m_SkeletonAnimation->Current(VeldSpine::MotionTrack::Body))
      motionTime_ = entry->End();
  }
  if (motionTimer_ < motionTime_) return;
  motionTimer_ = 0;
  // Each run through uses up one repeat before anything else may follow: with 2 left, the present
  // motion ends three times before the next can come.
  if (isActionLoopCnt_ > 0) {
    --isActionLoopCnt_;
    return;
  }
  if (isActionSeFlag_) {
    isActionSeFlag_ = false;
    isActionSeInitType_ = 1;
  }
  if (nextMotionID1_ != nowMotionID_ && !isActionLoopFlag_) TakeNextMotion();
}

// --- Steps ---

void StoryMiniChara::SetMoveSe(std::string foot_step) {
  // Tested before the move below, which may leave the text empty.
  isMoveSeFlag_ = !foot_step.empty();
  footStep_ = std::move(foot_step);
}

// Each step sounds to its end; then some time passes before the next, the less the faster the figure goes.
void StoryMiniChara::UpdateSteps() {
  using Floors = SubEvent::StorySoundManager;
  constexpr float VOLUME = 0.5f;  // of an effect
  Sound* sound = Sound::Get();
  const bool isWalking = nowMotionID_ == MOTION_TYPE_MOVE || nowMotionID_ == MOTION_TYPE_RUN;
  if (!isWalking || !isMoveSeFlag_ || !sound) return;
  // The pause between two steps: 0.2 seconds at a speed of 300, 0.1 at 600. A speed of 0 must not
  // reach the division. It is set anew as long as a step sounds, so it counts from the end of that
  // sound.
  const float interval = moveSpeed_ > 0 ? 60 / moveSpeed_ : 0.1f;
  if (sound->IsPlayingSeChannel(MOVE_SE_CHANNEL)) {
    moveSeInterval_ = interval;
    return;
  }
  moveSeInterval_ -= clock::FrameSeconds();
  if (moveSeInterval_ > 0) return;
  moveSeInterval_ = interval;  // also while the sound is still on its way
  const int id = Floors::ConvBackGroundDependFootStep(footStep_, Floors::GetFootStepIDOneStep());
  if (const auto step = MasterData::Find(&MasterData::mStorySeConstData, id)) {
    sound->LoadAndPlaySeChannel(m_Loader, step->filename_, MOVE_SE_CHANNEL, sound->seVolume * VOLUME, false,
                                false);
  }
}

}  // namespace game
