/*
 * Plays stills as a queue of small steps: a command appends its steps, and Update runs the front
 * one until it is done. A new picture fades in on the front image and then moves to the back one,
 * which frees the front for its successor. One alpha serves both images and belongs to whichever
 * of them is fading. The script's wait ends when the queue runs empty, or earlier at the abort
 * step of a flash.
 */
#include "game/story/stage/StoryStillManager.h"

#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/Address.h"
#include "game/master/MasterData.h"
#include "game/story/StorySubEvent.h"
#include "game/story/data/MStoryStillConstData.h"
#include "game/story/stage/PictureEffect.h"

namespace game {

SubEvent::StoryStillManager::StoryStillManager(SubEvent& scene)
    : scene_(scene),
      stillBackRawImage_(scene.Need<RawImage>("StillCanvas/RectMask/Still_Back")),
      stillFrontRawImage_(scene.Need<RawImage>("StillCanvas/RectMask/Still_Front")),
      filterImage_(scene.Need<Image>("StillCanvas/RectMask/StillFilter")) {
  stillBackRawImage_->GetNode()->SetActive(false);
  stillFrontRawImage_->GetNode()->SetActive(false);
  filterImage_->GetNode()->SetActive(false);
}

// A flash takes five steps: the filter covers the screen, the picture is set and shown beneath it,
// the wait ends, and the filter fades. Other effects take two, setting the picture and fading it
// in. An unknown effect adds none.
void SubEvent::StoryStillManager::CommandDispStill(std::string_view stillNumber, std::string_view effect,
                                                   std::string_view brightness, std::string_view) {
  if (stillNumber.empty()) return;
  if (const auto change = PictureEffect::Of(effect)) {
    const bool isFlash = change->IsFlash();
    const float time = change->Seconds(FADE_TIME_DEFAULT, FADE_TIME_SLOW);
    if (isFlash) operationElems_.push_back({OPERATION::FILTER_CLEAR_TO_DISP, time, change->color});
    // Text that is not a number becomes 0 and is looked up like any other.
    operationElems_.push_back({OPERATION::SET_STILL, 0, {}, ReadInt(stillNumber).value_or(0)});
    operationElems_.push_back(
        {OPERATION::STILL_CLEAR_TO_DISP, isFlash ? 0 : time, ReadBrightness(brightness)});
    if (isFlash) {
      operationElems_.push_back({OPERATION::ABORT_MAIN_OPERATION_WAIT});
      operationElems_.push_back({OPERATION::FILTER_DISP_TO_CLEAR, time, change->color});
    }
  }
  // Steps left from earlier commands count too, so the script may wait here even if this command
  // added nothing.
  if (GetProc()) isShouldWaitMainOperation = true;
}

void SubEvent::StoryStillManager::CommandEraseStill(std::string_view effect) {
  if (const auto change = PictureEffect::Of(effect)) {
    const bool isFlash = change->IsFlash();
    const float time = change->Seconds(FADE_TIME_DEFAULT, FADE_TIME_SLOW);
    if (isFlash) operationElems_.push_back({OPERATION::FILTER_CLEAR_TO_DISP, time, change->color});
    // Under a flash the picture goes with a fade time of 0, since the filter covers the change.
    operationElems_.push_back({OPERATION::STILL_DISP_TO_CLEAR, isFlash ? 0 : time});
    operationElems_.push_back({OPERATION::UNSET_STILL});
    if (isFlash) {
      operationElems_.push_back({OPERATION::ABORT_MAIN_OPERATION_WAIT});
      operationElems_.push_back({OPERATION::FILTER_DISP_TO_CLEAR, time, change->color});
    }
  }
  if (GetProc()) isShouldWaitMainOperation = true;
}

void SubEvent::StoryStillManager::Update() {
  // At most one step runs in a frame, so even a step without a fade takes a frame of its own.
  if (GetProc() && Run(operationElems_.front(), scene_.GetTime(1, true))) operationElems_.pop_front();
  // Commands without a flash have no abort step, so this is where their wait ends.
  if (!GetProc()) isShouldWaitMainOperation = false;
}

bool SubEvent::StoryStillManager::Run(const OperationElem& step, float frame) {
  // Has to be called after the alpha has moved, as it reads the present value. A brightness with
  // alpha 0.8 and a still at 0.5 give 0.4.
  const auto light = [this] {
    return currentStillBrightness_.WithAlpha(currentStillBrightness_.a * currentStillAlpha_);
  };
  bool isDone = true;
  switch (step.operation_) {
    case OPERATION::SET_STILL:
      ShowStill(step.stillNumber_);
      break;
    case OPERATION::UNSET_STILL:
      for (const Ref<RawImage>& still : {stillBackRawImage_, stillFrontRawImage_}) {
        still->SetTexture(nullptr);
        still->GetNode()->SetActive(false);
      }
      break;
    case OPERATION::STILL_CLEAR_TO_DISP:
      currentStillBrightness_ = step.color_;
      isDone = RaiseAlpha(currentStillAlpha_, frame, step.fadeTime_);
      stillFrontRawImage_->SetColor(light());
      // The former picture stays on the back image until now, so the new one fades in over it and
      // not over an empty stage.
      if (isDone) FrontForBack();
      break;
    case OPERATION::STILL_DISP_TO_CLEAR:
      isDone = LowerAlpha(currentStillAlpha_, frame, step.fadeTime_);
      // A settled picture is on the back image, so that is the one to fade.
      stillBackRawImage_->SetColor(light());
      break;
    case OPERATION::FILTER_CLEAR_TO_DISP:
    case OPERATION::FILTER_DISP_TO_CLEAR:
      isDone = (step.operation_ == OPERATION::FILTER_CLEAR_TO_DISP ? RaiseAlpha : LowerAlpha)(
          currentFilterAlpha_, frame, step.fadeTime_);
      // The filter's node is active only while something of it can be seen.
      filterImage_->GetNode()->SetActive(currentFilterAlpha_ > 0);
      filterImage_->SetColor(step.color_.WithAlpha(currentFilterAlpha_));
      break;
    case OPERATION::ABORT_MAIN_OPERATION_WAIT:
      isShouldWaitMainOperation = false;
      break;
  }
  return isDone;
}

void SubEvent::StoryStillManager::ShowStill(int stillNumber) {
  const auto still = MasterData::Find(&MasterData::mStoryStillConstData, stillNumber);
  TexturePtr texture;
  if (still) texture = scene_.parent_->svrAssetManager_->GetTexture(Address::StoryStill(still->imageId_));
  // Stands in both for a number that is not listed and for a picture that could not be had.
  if (!texture) texture = LoadTexture("Story/bg_ev/bg_ev_999");
  currentStillAlpha_ = 0;
  stillFrontRawImage_->SetTexture(texture);
  // The fade starts a frame later at the earliest, and until then the new picture must not show.
  stillFrontRawImage_->SetColor(CLEAR);
  stillFrontRawImage_->GetNode()->SetActive(texture != nullptr);
}

// Copies the colour along with the texture, so nothing jumps at the change.
void SubEvent::StoryStillManager::FrontForBack() {
  stillBackRawImage_->SetTexture(stillFrontRawImage_->GetTexture());
  stillBackRawImage_->SetColor(stillFrontRawImage_->GetColor());
  // Read before the front is turned off below. If no texture was found, the front is inactive, and
  // the back image then goes dark as well.
  stillBackRawImage_->GetNode()->SetActive(stillFrontRawImage_->GetNode()->Active());
  stillFrontRawImage_->SetTexture(nullptr);
  stillFrontRawImage_->GetNode()->SetActive(false);
}

}  // namespace game
