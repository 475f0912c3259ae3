// When a skip stops, the stage gets in one go what the skipped part would have left on it.
#include <algorithm>

#include "engine/base/Number.h"
#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/Address.h"
#include "game/frame/Root.h"
#include "game/master/MasterData.h"
#include "game/story/data/MStoryMCTalkBackGroundConstData.h"
#include "game/story/data/MStoryStillConstData.h"
#include "game/story/data/MStoryTalkBackGroundConstData.h"
#include "game/story/script/ConditionData.h"
#include "game/story/script/StoryTree.h"
#include "game/story/stage/StoryBackGroundManager.h"
#include "game/story/stage/StoryBg.h"
#include "game/story/stage/StoryScreenFilterManager.h"
#include "game/story/stage/StorySoundManager.h"
#include "game/story/stage/StoryStillManager.h"
#include "game/story/stage/StoryTalkWindowManager.h"

namespace game {
namespace {

using engine::Step;
using SkipStackData = StorySubEvent::SkipStackData;
using Loader = std::shared_ptr<SvrAssetManager>;

constexpr auto REQUESTED = SvrAssetManager::Status::REQUESTED;

void CatchUpSounds(SubEvent::StorySoundManager& sounds, const SkipStackData& skipped) {
  const SkipStackData::BGMData& music = skipped.bgmData_;
  if (music.bgmID_ > 0 && music.isFadeBgm_)
    sounds.CommandFadeBgm(music.bgmID_, music.bgmVol_, 0, false);
  else if (music.bgmID_ > 0)
    sounds.CommandPlayBgm(music.bgmID_, music.bgmVol_, -1, true);
  if (music.isPause_)
    sounds.CommandPauseBgm(0);
  else if (music.isUnPause_)
    sounds.CommandUnPauseBgm(0);
  for (const SkipStackData::SEData& effect : skipped.seData_) {
    if (effect.seID_ > 0) sounds.CommandPlayLoopSe(effect.seID_, effect.seVol_, effect.seSlot_);
  }
}

Step LoadTextures(Loader loader, std::vector<std::string> addresses) {
  std::erase(addresses, "");
  for (const std::string& address : addresses) loader->RequestTexture(address);
  co_await engine::Until([loader, addresses] {
    return std::ranges::none_of(addresses, [&](const std::string& address) {
      return loader->GetTextureStatus(address) == REQUESTED;
    });
  });
}

Step LoadPlace(Loader loader, int id, bool is_stage, int season) {
  const MasterData& master = *MasterData::Get();
  if (is_stage) {
    const auto stage = master.mStoryMCTalkBackGroundConstData->getElem(id);
    if (stage) co_await LoadTextures(loader, {stage->top_, stage->sky_, stage->bot_});
  } else if (const auto place = master.mStoryTalkBackGroundConstData->getElem(id)) {
    const StoryBg::Assets pictures(*place, season);
    pictures.Request(*loader);
    while (pictures.IsPending(*loader)) co_await engine::NextFrame();
  }
}

void CatchUpFilters(SubEvent::StoryScreenFilterManager& filters, const SkipStackData& skipped) {
  if (skipped.isSepiaFlag_) filters.CommandSepiaOn(skipped.isSepiaWUFlag_);
  if (skipped.isMonotoneFlag_) filters.CommandMonotoneOn(skipped.isMonotoneWUFlag_);
  if (skipped.isReversedFilmFlag_) filters.CommandReversedFilmOn(skipped.isReversedFilmWUFlag_);
  if (skipped.isCineScoFlag_) filters.CommandCineScoOn();
  if (skipped.isCineScoWhiteFlag_) filters.CommandCineScoWhiteOn();
  if (skipped.isBgBlurFlag_) filters.CommandBgBlurOn();
  if (skipped.isFrontBlurFlag_) filters.CommandFrontBlurOn();
  if (skipped.isFilterBlackFlag_) filters.CommandBlackOn(true);
  if (skipped.screenEffect_.isScreenEffect_)
    filters.CommandScreenTransition(skipped.screenEffect_.screenEffect_);
}

}  // namespace

Step SubEvent::StoryData::StopSkipUpdate() {
  SubEvent& scene = *scene_;
  const StorySubEvent::ConditionData& state = *scene.parent_->conditionData_;
  const SkipStackData skipped = state.skipStackData_;
  const Loader loader = scene.parent_->svrAssetManager_;
  Root::Get()->FadeActive(false);
  CatchUpSounds(*scene.soundManager_, skipped);

  const SkipStackData::BGData& place = skipped.bgData_;
  if (!place.bgIDStr_.empty() && place.bgIDStr_ != SkipStackData::NO_PLACE) {
    if (const std::optional<int> id = engine::ReadInt(place.bgIDStr_))
      co_await LoadPlace(loader, *id, place.bgIsMC_, state.nowSeasonID_);
    scene.backGroundManager_->CommandDispBackGround(place.bgIDStr_, "なし", place.bgBrightnessStr_, 1,
                                                    place.bgPos_.x, place.bgPos_.y, place.bgIsMC_);
  }
  CatchUpFilters(*scene.screenFilterManager_, skipped);
  if (skipped.fudoEffect_.isEffect_)
    scene.talkWindowManager_->FudoScreenEffect(skipped.fudoEffect_.effectName_);

  const SkipStackData::StillData& still = skipped.stillData_;
  if (!still.stillNumber_.empty()) {
    const std::optional<int> id = engine::ReadInt(still.stillNumber_);
    const auto picture = id ? MasterData::Get()->mStoryStillConstData->getElem(*id) : nullptr;
    if (picture) co_await LoadTextures(loader, {Address::StoryStill(picture->imageId_)});
    scene.stillManager_->CommandDispStill(still.stillNumber_, still.stillEffect_, still.stillBrightness_,
                                          still.stillPosition_);
  }
}

}  // namespace game
