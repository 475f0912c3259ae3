/*
 * Carries out the background commands of a script on layers used in turn. A new place is queued on
 * the next layer, which comes to the front and becomes the latest; deleting and moving act on that
 * latest one. Update runs the layers' steps and then lets the former place fade as the new one
 * appears. GetProc tells whether steps are still queued.
 */
#include "game/story/stage/StoryBackGroundManager.h"

#include "game/story/cast/StoryCharacterManager.h"
#include "game/story/stage/PictureEffect.h"
#include "game/story/stage/StoryBackGroundLayer.h"

namespace game {

using OPERATION = SubEvent::StoryBackGroundManager::LayerElem::OPERATION;

SubEvent::StoryBackGroundManager::StoryBackGroundManager(SubEvent& scene) : scene_(scene) {
  for (int i = 0; i < N_LAYERS; ++i)
    layerElems_[i] =
        std::make_unique<LayerElem>(scene, scene.Need(Format("BackCanvas/RectMask/BG{0}", i + 1)));
}

// Stands here because LayerElem is complete only where its header is included, and the pointers
// need that to delete it.
SubEvent::StoryBackGroundManager::~StoryBackGroundManager() = default;

void SubEvent::StoryBackGroundManager::Release() {
  for (const auto& layer : layerElems_) layer->Release();
}

bool SubEvent::StoryBackGroundManager::GetProc() const {
  return std::ranges::any_of(layerElems_, [](const auto& layer) { return layer->IsBusy(); });
}

void SubEvent::StoryBackGroundManager::CommandDispBackGround(const std::string& backGroundId,
                                                             std::string_view effect,
                                                             std::string_view brightness, int waitTime,
                                                             float x, float y, bool isMC) {
  if (backGroundId.empty()) return;
  if (waitTime > 0) {
    isWaitNow_ = true;
    // waitTime is in tenths of a second: 25 waits 2.5 seconds from now.
    waitTargetTime_ = passedTime_ + static_cast<float>(waitTime) / 10;
  }
  LayerElem& layer = *layerElems_[nextUsableLayerIdx_];
  layer.Clear();
  layer.SetPlace(isMC, {x, y});
  const auto change = PictureEffect::Of(effect);
  if (!change) return;

  const float time = change->Seconds(FADE_TIME_DEFAULT, FADE_TIME_SLOW);
  // A flash covers the screen first, brings the picture to full alpha in a single frame behind the
  // colour, and then uncovers it. Without a flash the place takes the time for its own fade.
  if (change->IsFlash()) layer.Add({OPERATION::FILTER_CLEAR_TO_DISP, time, change->color});
  const auto id = ReadInt(backGroundId);
  layer.Add({isMC ? OPERATION::SET_MC_BG : OPERATION::SET_BG, 0, WHITE, id.value_or(-1)});
  layer.Add({OPERATION::BG_CLEAR_TO_DISP, change->IsFlash() ? 0 : time, ReadBrightness(brightness)});
  if (change->IsFlash()) layer.Add({OPERATION::FILTER_DISP_TO_CLEAR, time, change->color});

  layer.BringToFront();
  // Done only now, since an unknown effect returns earlier and must leave the former place as the
  // latest.
  latestLayerIdx_ = nextUsableLayerIdx_;
  nextUsableLayerIdx_ = (nextUsableLayerIdx_ + 1) % N_LAYERS;
  isCurrnetBackGroundMC = id && isMC;
  currnetBackGroundId = id.value_or(-1);
}

void SubEvent::StoryBackGroundManager::CommandDelBackGround(std::string_view effect, int) {
  const auto change = PictureEffect::Of(effect);
  if (!change) return;
  LayerElem& layer = *layerElems_[latestLayerIdx_];
  const float time = change->Seconds(FADE_TIME_DEFAULT, FADE_TIME_SLOW);
  if (change->IsFlash()) {
    layer.Add({OPERATION::FILTER_CLEAR_TO_DISP, time, change->color});
  } else if (time > 0) {
    layer.Add({OPERATION::BG_DISP_TO_CLEAR, time});
  }
  layer.Add({OPERATION::UNSET_BG});
  if (change->IsFlash()) layer.Add({OPERATION::FILTER_DISP_TO_CLEAR, time, change->color});
}

void SubEvent::StoryBackGroundManager::CommandMoveBackGround(float, float, float x, float y, float time) {
  layerElems_[latestLayerIdx_]->Move({x, y}, time);
}

void SubEvent::StoryBackGroundManager::Update() {
  const float frame = scene_.GetTime(1, true);
  passedTime_ += frame;
  if (isWaitNow_ && passedTime_ >= waitTargetTime_) isWaitNow_ = false;
  // Layers come first, so that Crossfade sees the alpha of this frame.
  for (const auto& layer : layerElems_) layer->Update(frame);
  Crossfade();
}

// The former place goes as far as the new one has come.
void SubEvent::StoryBackGroundManager::Crossfade() {
  const LayerElem& latest = *layerElems_[latestLayerIdx_];
  // While the new layer has nothing to show yet, the former place keeps its light, as when a flash
  // is still closing over it.
  if (!latest.IsShown()) return;
  const bool isSettled = latest.Alpha() >= 1;
  for (const auto& layer : layerElems_) {
    if (layer.get() == &latest) continue;
    // With the new place at 0.3 the former is drawn at 0.7.
    layer->DrawWith(1 - latest.Alpha());
    if (isSettled) layer->Hide();
  }
  if (isSettled) scene_.charaManager_->SetBackGroundColor(currnetBackGroundId, isCurrnetBackGroundMC);
}

}  // namespace game
