// What a small figure does with its body.
#include "engine/base/Format.h"
#include "game/assets/data/MSpineBodyMotion.h"
#include "game/master/MasterData.h"
#include "game/story/cast/StoryMiniChara.h"
#include "game/util/ConstData.h"

namespace game {

using namespace engine;

void StoryMiniChara::SetAction(int action_id, int back_motion_id, bool flash, bool loop, int loop_cnt) {
  if (IsResting(action_id)) {
    isActionSeFlag_ = false;
  } else {
    isActionFlag_ = true;
  }
  isActionLoopFlag_ = loop;
  isActionLoopCnt_ = loop_cnt;
  if (flash) {
    if (nowMotionID_ != action_id) motionTimer_ = 0;
    nowMotionID_ = action_id;
    nextMotionID1_ = back_motion_id;
  } else {
    nextMotionID1_ = action_id;
  }
  nextMotionID2_ = back_motion_id;
}

void StoryMiniChara::EndAction() {
  if (isActionLoopFlag_ || nowMotionID_ == nextMotionID1_) return;
  isActionLoopCnt_ = 0;
  TakeNextMotion();
}

void StoryMiniChara::TakeNextMotion() {
  if (!IsResting(nowMotionID_)) isActionFlag_ = false;
  motionTimer_ = 0;
  nowMotionID_ = nextMotionID1_;
  nextMotionID1_ = nextMotionID2_;
}

std::string StoryMiniChara::MotionName(int motion_id) const {
  constexpr int OWN_GIFT_MOTIONS = 12300;  // data from this version on has one for each character
  const auto row = MasterData::Find(&MasterData::mSpineBodyMotion, motion_id);
  if (!row) return "";
  if (motion_id == MOTION_TYPE_GIFT && ConstData::ServerVersion >= OWN_GIFT_MOTIONS) {
    return Format("{0}_{1:000}", row->motionName, nowCharaID_);
  }
  return row->motionName;
}

void StoryMiniChara::SetSpinePlay(std::string_view anim, bool is_reset, bool is_range, bool is_loop,
                                  float mix) {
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
  motionTimer_ = std::min(motionTimer_ + time, motionTime_);
  const bool isWalking = nowMotionID_ == MOTION_TYPE_MOVE;
  const std::string motion = MotionName(isWalking ? moveMotionID_ : nowMotionID_);
  const bool loops =
      isWalking || nowMotionID_ == MOTION_TYPE_DEFAULT_STAND || isActionLoopFlag_ || isActionLoopCnt_ > 0;
  if (!motion.empty()) SetSpinePlay(motion, false, false, loops, mix);
  if (spine_) {
    if (const SkeletonEntryPtr entry =
            spine_->m_Spine->m_SkeletonAnimation->Current(VeldSpine::MotionTrack::Body))
      motionTime_ = entry->End();
  }
  if (motionTimer_ < motionTime_) return;
  motionTimer_ = 0;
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

}  // namespace game
