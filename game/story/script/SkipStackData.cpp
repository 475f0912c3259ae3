#include "game/story/script/SkipStackData.h"

#include <algorithm>

namespace game {

using SkipStackData = StorySubEvent::SkipStackData;

void SkipStackData::Init() {
  const BGData place = bgData_;
  const StillData still = stillData_;
  const float shade = fudoEffect_.fadeAlpha_;
  *this = {};
  // Without a picture's name these mean nothing, and the next picture may rely on them.
  bgData_.bgBrightnessStr_ = place.bgBrightnessStr_;
  bgData_.bgPos_ = place.bgPos_;
  bgData_.bgIsMC_ = place.bgIsMC_;
  stillData_ = still;
  stillData_.stillNumber_.clear();
  fudoEffect_.fadeAlpha_ = shade;  // the stage may be dark already, and is to grow light by and by
}

void SkipStackData::SetBGM(int bgm_id, int bgm_vol) {
  bgmData_ = {.bgmID_ = bgm_id, .bgmVol_ = bgm_vol < 1 ? 100 : bgm_vol};
}

void SkipStackData::SetVolumeBGM(int playing, int bgm_vol) {
  if (bgmData_.bgmID_ < 1) {
    bgmData_.bgmID_ = playing;
    bgmData_.isFadeBgm_ = true;
  }
  bgmData_.bgmVol_ = bgm_vol < 1 ? 100 : bgm_vol;
}

void SkipStackData::SetPauseBGM() {
  bgmData_.isPause_ = true;
  bgmData_.isUnPause_ = false;
}

void SkipStackData::SetUnPauseBGM() {
  bgmData_.isUnPause_ = true;
  bgmData_.isPause_ = false;
}

void SkipStackData::SetSE(int se_id, int se_vol, int se_slot) {
  const SEData sound{se_id, se_vol, se_slot};
  const auto known = std::ranges::find(seData_, se_slot, &SEData::seSlot_);
  known == seData_.end() ? seData_.push_back(sound) : void(*known = sound);
}

void SkipStackData::SetBG(std::string bg_id, std::string bg_effect, std::string bg_brightness, float pos_x,
                          float pos_y, bool is_mc) {
  bgData_ = {std::move(bg_id), std::move(bg_effect), std::move(bg_brightness), {pos_x, pos_y}, is_mc};
}

void SkipStackData::SetFudoEffect(std::string effect, float fade_alpha) {
  fudoEffect_ = {true, std::move(effect), fade_alpha};
}

void SkipStackData::SetScreenEffect(std::string effect) {
  screenEffect_ = {true, std::move(effect)};
}

void SkipStackData::SetStill(std::string number, std::string effect, std::string brightness,
                             std::string position) {
  stillData_ = {std::move(number), std::move(effect), std::move(brightness), std::move(position)};
}

}  // namespace game
