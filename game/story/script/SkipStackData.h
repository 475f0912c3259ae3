// What a skipped part would have left on the stage: the last state of each kind, put there in one go when the
// skip stops.
#pragma once

#include <string>
#include <vector>

#include "engine/base/Geometry.h"
#include "game/story/StorySubEvent.h"

namespace game {

struct StorySubEvent::SkipStackData {
  static constexpr const char* NO_PLACE = "-1";  // in place of a background that has been taken away

  struct BGMData {
    int bgmID_ = 0, bgmVol_ = 0;
    bool isPause_ = false, isUnPause_ = false;
    bool isFadeBgm_ = false;  // it plays already, and only its volume changes
  };
  struct SEData {
    int seID_ = 0, seVol_ = 0, seSlot_ = 0;
  };
  struct BGData {
    std::string bgIDStr_, bgEffectStr_, bgBrightnessStr_;
    engine::Vec2 bgPos_{};
    bool bgIsMC_ = false;
  };
  struct FudoEffect {
    bool isEffect_ = false;
    std::string effectName_;
    float fadeAlpha_ = 0;
  };
  struct ScreenEffect {
    bool isScreenEffect_ = false;
    std::string screenEffect_;
  };
  struct MiniStillData {
    std::string mStillName_;
    int mStillSlot_ = 0;
    std::string mStillEffect_, mStillTarget_, mStillPosition_, mStillFixed_;
  };
  struct StillData {
    std::string stillNumber_, stillEffect_, stillBrightness_, stillPosition_;
  };

  void Init();                                  // when a skip starts
  void SetBGM(int bgm_id, int bgm_vol);         // new music, or none
  void SetVolumeBGM(int playing, int bgm_vol);  // of the new music, or else of what plays
  void SetPauseBGM();
  void SetUnPauseBGM();
  void SetSE(int se_id, int se_vol, int se_slot);
  void SetBG(std::string bg_id, std::string bg_effect, std::string bg_brightness, float pos_x, float pos_y,
             bool is_mc);
  void SetFudoEffect(std::string effect, float fade_alpha);
  void ClearFudoEffect() { fudoEffect_.isEffect_ = false; }
  void SetScreenEffect(std::string effect);
  void SetStill(std::string number, std::string effect, std::string brightness, std::string position);
  void DelStill() { stillData_ = {}; }

  BGMData bgmData_;
  std::vector<SEData> seData_;  // one for each slot
  BGData bgData_;
  bool isSepiaFlag_ = false, isSepiaWUFlag_ = false;
  bool isMonotoneFlag_ = false, isMonotoneWUFlag_ = false;
  bool isReversedFilmFlag_ = false, isReversedFilmWUFlag_ = false;
  bool isCineScoFlag_ = false, isCineScoWhiteFlag_ = false;
  bool isBgBlurFlag_ = false, isFrontBlurFlag_ = false, isFilterBlackFlag_ = false;
  FudoEffect fudoEffect_;
  ScreenEffect screenEffect_;
  StillData stillData_;
  std::vector<MiniStillData> miniStillData_;  // stays empty: mini stills come and go even in a skip
};

}  // namespace game
