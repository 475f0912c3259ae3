/*
 * Draws one background layer and works through a queue of steps that change it. Add puts steps in;
 * Update moves the layer and the sky and then runs the step at the front, which leaves the queue
 * when it is done. Setting a place loads its pictures without light, and a fade step then raises
 * currnetAlpha_, which scales brightness_. The filter has an alpha of its own, so a flash can
 * cover the layer while its pictures change.
 */
#include "game/story/stage/StoryBackGroundLayer.h"

#include "engine/base/Clock.h"
#include "game/assets/SvrAssetManager.h"
#include "game/master/MasterData.h"
#include "game/story/StorySubEvent.h"
#include "game/story/data/MStoryMCTalkBackGroundConstData.h"
#include "game/story/data/MStoryTalkBackGroundConstData.h"
#include "game/story/script/ConditionData.h"
#include "game/story/stage/PictureEffect.h"

namespace game {

using LayerElem = SubEvent::StoryBackGroundManager::LayerElem;

LayerElem::LayerElem(SubEvent& scene, Ref<Node> base) : scene_(scene), baseRect_(base) {
  storyBG_ = base->Need<StoryBg>("BG");
  miniCharaBG_ = base->Need("MCBG");
  for (int i = 0; i < 2; ++i) {
    stageSky_[i] = miniCharaBG_->Need<Image>(Format("Sky/{0}", i + 1));
    stageBottom_[i] = miniCharaBG_->Need<Image>(Format("Bot/{0}", i + 1));
  }
  stageTop_ = miniCharaBG_->Need<Image>("Top");
  frame_ = base->Need<Image>("BackGround_Additive");
  filter_ = base->Need<Image>("BackGround_Filter");
  Clear();
  Hide();
}

void LayerElem::Clear() {
  operationElems_.clear();
  Unset();
  brightness_ = WHITE;
  currnetAlpha_ = currentFilterAlpha_ = 0;
  // SetFilter reads the filter alpha, so that has to be 0 by now for the node to be switched off.
  SetFilter(WHITE);
  isMove_ = false;
  baseRect_->SetLocalPosition({});
}

void LayerElem::Unset() {
  storyBG_->Clear();
  for (const ImageRef& part :
       {stageSky_[0], stageSky_[1], stageTop_, stageBottom_[0], stageBottom_[1], frame_})
    part->SetPicture(nullptr);
}

void LayerElem::SetPlace(bool isMC, Vec2 place) {
  (isMC ? miniCharaBG_ : storyBG_->GetNode())->SetLocalPosition({place, 0});
}

void LayerElem::Move(Vec2 target, float time) {
  isMove_ = true;
  moveTimer_ = 0;
  moveTime_ = time;
  // Starts from where the layer stands now, so a move given during another goes on without a jump.
  moveBasePos_ = Vec2(baseRect_->LocalPosition());
  moveTargetPos_ = target;
}

// --- What it shows ---

void LayerElem::Hide() {
  storyBG_->GetNode()->SetActive(false);
  miniCharaBG_->SetActive(false);
  frame_->GetNode()->SetActive(false);
}

void LayerElem::SetColor(const Color& color) {
  frame_->SetColor(color);
  if (!isMC_) return storyBG_->SetColor(color);
  for (const ImageRef& part : {stageSky_[0], stageSky_[1], stageTop_, stageBottom_[0], stageBottom_[1]})
    part->SetColor(color);
}

void LayerElem::DrawWith(float alpha) {
  // currnetAlpha_ stays as it is, so Crossfade can dim the layer without changing how far its own
  // fade has come.
  SetColor(brightness_.WithAlpha(brightness_.a * alpha));
}

void LayerElem::SetFilter(const Color& color) {
  filter_->GetNode()->SetActive(currentFilterAlpha_ > 0);
  filter_->SetColor(color.WithAlpha(currentFilterAlpha_));
}

void LayerElem::ShowPlace(int id) {
  if (const auto place = MasterData::Find(&MasterData::mStoryTalkBackGroundConstData, id)) {
    StoryBg::Assets assets(*place, scene_.parent_->conditionData_->nowSeasonID_);
    assets.cloudEffects.clear();
    storyBG_->Show(assets, *scene_.parent_->svrAssetManager_);
    storyBG_->SetCloudTimes(place->cloudSec_, place->cloudSec_ * 2.5f);
    storyBG_->SetSize(static_cast<float>(place->width_), static_cast<float>(place->height_));
    if (place->frameId_ >= 0)
      frame_->SetPicture(LoadPicture(Format("Story/ui/ui_talk_frame_{0:00}", place->frameId_)));
  }
  // Covers both an unknown id and a place whose picture is not there.
  if (!storyBG_->HasPicture()) storyBG_->SetPicture(LoadPicture("Story/bg/bg_talk_999999999"));
}

void LayerElem::ShowStage(int id) {
  const auto stage = MasterData::Find(&MasterData::mStoryMCTalkBackGroundConstData, id);
  if (!stage) return;
  const auto picture = [this](const std::string& address) -> PicturePtr {
    const TexturePtr texture = scene_.parent_->svrAssetManager_->GetTexture(address);
    return texture ? WholePicture(texture) : nullptr;
  };
  stageTop_->SetPicture(picture(stage->top_));
  for (int i = 0; i < 2; ++i) {
    stageSky_[i]->SetPicture(picture(stage->sky_));
    stageBottom_[i]->SetPicture(picture(stage->bot_));
  }
}

// --- Frame by frame ---

void LayerElem::Update(float frame) {
  if (isMove_) {
    moveTimer_ = std::min(moveTimer_ + frame, moveTime_);
    isMove_ = moveTimer_ < moveTime_;
    // The last frame lands exactly on the target, and a time of 0 gets there at once without a
    // division by it.
    const float way = isMove_ ? moveTimer_ / moveTime_ : 1;
    baseRect_->SetLocalPosition({moveBasePos_ + (moveTargetPos_ - moveBasePos_) * way, 0});
  }
  // The wind keeps its pace while the reader hurries.
  constexpr float SKY_TIME = 30;
  skyTimer_ = std::fmod(skyTimer_ + clock::FrameSeconds(), SKY_TIME);
  for (int i = 0; i < 2; ++i) {
    const Ref<Node> sky = stageSky_[i]->GetNode();
    // Two copies of one picture drift left side by side. After 15 of the 30 seconds they stand at
    // -0.5 and 0.5 widths; at 30 the second is where the first began, so the jump back is not
    // seen.
    sky->SetLocalX((static_cast<float>(i) - skyTimer_ / SKY_TIME) * sky->Width());
  }
  if (IsBusy()) Run(frame);
}

void LayerElem::Run(float frame) {
  const OperationElem& step = operationElems_.front();
  // A step without a length leaves this true and ends in the frame it runs, but it still takes
  // that frame for itself.
  bool isDone = true;
  switch (step.operation_) {
    case OPERATION::SET_BG:
    case OPERATION::SET_MC_BG:
      // Must be set before SetColor, which picks the pictures to colour by it.
      isMC_ = step.operation_ == OPERATION::SET_MC_BG;
      isMC_ ? ShowStage(step.talkBackGroundId_) : ShowPlace(step.talkBackGroundId_);
      // Kept clear until the fade step draws it, so the new pictures do not appear for a frame
      // before their fade.
      SetColor(CLEAR);
      storyBG_->GetNode()->SetActive(!isMC_);
      miniCharaBG_->SetActive(isMC_);
      frame_->GetNode()->SetActive(true);
      break;
    case OPERATION::UNSET_BG:
      Unset();
      break;
    case OPERATION::BG_CLEAR_TO_DISP:
      brightness_ = step.color_;
      isDone = RaiseAlpha(currnetAlpha_, frame, step.fadeTime_);
      DrawWith(currnetAlpha_);
      break;
    case OPERATION::BG_DISP_TO_CLEAR:
      isDone = LowerAlpha(currnetAlpha_, frame, step.fadeTime_);
      DrawWith(currnetAlpha_);
      break;
    case OPERATION::FILTER_CLEAR_TO_DISP:
      isDone = RaiseAlpha(currentFilterAlpha_, frame, step.fadeTime_);
      SetFilter(step.color_);
      break;
    case OPERATION::FILTER_DISP_TO_CLEAR:
      isDone = LowerAlpha(currentFilterAlpha_, frame, step.fadeTime_);
      SetFilter(step.color_);
      break;
  }
  // step refers to the front of the queue and must not be used after this.
  if (isDone) operationElems_.pop_front();
}

}  // namespace game
