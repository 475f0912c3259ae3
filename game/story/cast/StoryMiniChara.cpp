/*
 * Sets up a small figure and drives it frame by frame. SetObject takes the node with its sprites
 * and icons, SetChara stores the ids and resets the state, and Load builds the skeleton from those
 * ids, so they are called in this order. Update then lets each part advance by the time passed,
 * working on the flags and timers that the setters leave behind.
 */
#include "game/story/cast/StoryMiniChara.h"

#include "engine/base/Format.h"

namespace game {

void StoryMiniChara::SetObject(std::shared_ptr<SvrAssetManager> svr, Ref<Node> obj, float offset_eff_y,
                               float eff_z) {
  // The number of the drawing that each icon shows.
  constexpr int MARKS[EMOCON_NUM] = {1, 0, 12, 7, 8, 2, 3, 4, 5, 6, 9, 10, 11, 13, 14, 15, 16};
  m_Loader = std::move(svr);
  obj_ = std::move(obj);
  if (!obj_) return;
  baseSprite_ = obj_->Need<Sprite>("CharaBase");
  shadowSprite_ = obj_->Need<Sprite>("CharaShadow");
  dirArrowSprite_ = obj_->Need<Sprite>("CharaDirArrow");
  for (int icon = 0; icon < EMOCON_NUM; ++icon) {
    // Icon 2, for example, shows drawing 12 and so takes the node ef_mc_mark12_1.
    const Ref<Node> mark = obj_->Need(Format("CharaBase/CharaEmocon/ef_mc_mark{0:00}_1", MARKS[icon]));
    emoconObjects_[icon] = mark;
    if (!mark) continue;
    if (offset_eff_y != 0) mark->SetLocalY(offset_eff_y);
    if (eff_z != 0) mark->SetLocalZ(eff_z);
    mark->SetActive(false);
  }
  obj_->SetLocalPosition(nowPosition_);
  if (baseSprite_) defaultBaseSpritePos_ = baseSprite_->GetNode()->LocalPosition();
}

void StoryMiniChara::SetEmoconOffset(float offset_y) {
  const Ref<Node> icons = obj_ ? obj_->Find("CharaBase/CharaEmocon") : nullptr;
  if (icons) icons->SetLocalPosition({0, offset_y, 0});
}

void StoryMiniChara::SetChara(int chara_id, int spine_id, int expression_face_id, int coord_id,
                              int direction_id, float pos_x, float pos_y, bool isZdepX) {
  nowCharaID_ = chara_id;
  nowSpineID_ = spine_id;
  nowExpressionFaceID_ = expression_face_id;
  nowCoordID_ = coord_id;
  nowDirectionID_ = direction_id;
  dirLeftFlag_ = true;
  if (obj_) obj_->SetActive(true);
  useFlag_ = true;
  SetColor(WHITE);
  // Must be set before Place, which takes the depth from it: at x 200 and y 50 the depth is 48
  // with the flag and 50 without.
  isZDependentOnX_ = isZdepX;
  Place(pos_x, pos_y);
  eraseFlag_ = isTalk_ = isMoveSeFlag_ = false;
  isMoveFlag_ = isReservationMoveFlag_ = isMoveaArivalFlag_ = false;
  isTurnFlag_ = isReservationTurnFlag_ = false;
  // With all three motions the same, UpdateMotion has nothing to pass on to until an action is
  // set.
  nowMotionID_ = nextMotionID1_ = nextMotionID2_ = MOTION_TYPE_DEFAULT_STAND;
  motionTimer_ = 0;
  motionTime_ = 0.5f;
  mouthTimer_ = mouthTime_ = 0;
}

void StoryMiniChara::Load(int Costume, float Scale) {
  // Another costume must not turn anybody round.
  const bool isFirst = !spine_ || !spine_->m_Transform;
  // Read before Release, which drops the old figure and its transform.
  const Vec3 angles = isFirst ? Vec3(0) : spine_->m_Transform->LocalAngles();
  Release();
  if (Costume >= 0) {
    nowCoordID_ = Costume;
    spine_ = SpineControl::CreateCostume(obj_, nowSpineID_, Costume);
  } else {
    spine_ = SpineControl::Create(obj_, nowSpineID_, nowCoordID_);
  }
  if (!spine_) return;
  spine_->m_Transform->SetLocalScale(Scale);
  if (isFirst) {
    ShowSide(dirLeftFlag_);
  } else {
    spine_->m_Transform->SetLocalAngles(angles);
  }
  // A new figure knows nothing of earlier calls of SetShadow and SetProp, so their results are put
  // on it again.
  if (shadowSprite_ && !shadowSprite_->GetNode()->Active()) spine_->m_Spine->SetShadowActive(false);
  if (!m_HasProp) spine_->m_Spine->SetPropActive(false);
  // Starting a motion also applies the face, so the new figure gets the current expression here.
  SetSpinePlay(MotionName(MOTION_TYPE_DEFAULT_STAND), true, false, true, 0.2f);
}

// Forgetting the motion and the mouth matters as much as dropping the figure: SetSpinePlay and
// MoveMouth skip what they believe is already running, and would leave the next figure without it.
void StoryMiniChara::Release() {
  if (spine_) spine_->Release();
  spine_ = nullptr;
  m_Playing.clear();
  m_IsMouthMoving = false;
}

void StoryMiniChara::SetUseFlag(bool f) {
  useFlag_ = f;
  if (f) eraseFlag_ = false;
}

void StoryMiniChara::EraseChara() {
  if (obj_) obj_->SetActive(false);
  useFlag_ = false;
}

void StoryMiniChara::Update(float time, float mix) {
  UpdateMove(time);
  UpdateTurn(time);
  TurnSide();
  UpdateShake(time);
  UpdateEmocon();
  UpdateMotion(time, mix);
  UpdateSteps();
  UpdateMouth(time);
  // The fade runs last, since at its end it may take the figure off the stage through EraseChara.
  UpdateFade(time);
}

void StoryMiniChara::CompulsionFinish() {
  if (isMoveFlag_) Arrive();
  if (isTurnFlag_) {
    isTurnFlag_ = false;
    Face(GetDirectionID(targetDirection_), targetDirection_);
  }
  if (fadeInFlag_ || fadeOutFlag_) {
    // With the timer at its end, UpdateFade takes its last step even for a time of 0, a reserved
    // erase included.
    fadeTimer_ = fadeTime_;
    UpdateFade(0);
  }
}

}  // namespace game
