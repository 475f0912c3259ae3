// The story's music, sounds and their volumes.
//
// Scripts write volumes from 0 to 100 and fades in tenths of a second; -1 stands for what they leave out. A
// fade follows the reader's pace.
#pragma once

#include <array>
#include <memory>
#include <string>
#include <string_view>

#include "game/story/SubEvent.h"

namespace game {

class SubEvent::StorySoundManager {
 public:
  // Channels of the sound player: sounds that last take the first ones, those that pass the next four.
  static constexpr int MAX_BGM_CHANNEL = 2, MAX_LOOP_SE_CHANNEL = 2;
  static constexpr int ST_SE_CHANNEL_FOR_SHOT_SE = MAX_LOOP_SE_CHANNEL, NUM_SE_CHANNEL_FOR_SHOT_SE = 4;
  static constexpr int MAX_SE_CHANNEL_FOR_SHOT_SE = ST_SE_CHANNEL_FOR_SHOT_SE + NUM_SE_CHANNEL_FOR_SHOT_SE;

  static constexpr int MAX_VOLUME = 10000;
  static constexpr float DEFAULT_FADE_TIME = 1;  // seconds

  explicit StorySoundManager(SubEvent& scene);
  explicit StorySoundManager(std::shared_ptr<SvrAssetManager> loader);  // without a player, for single sounds

  void Update();  // once a frame

  // --- Music: one piece at a time, while the one before may still fade ---

  void CommandPlayBgm(int bgmId, int volume, int fadeTime, bool isLoop);
  void CommandStopBgm(int fadeTime);
  void CommandFadeBgm(int bgmId, int volume, float seconds, bool isWait);
  bool ShouldWaitFadeBgm();
  void CommandPauseBgm(int fadeTime);
  void CommandUnPauseBgm(int fadeTime);
  int GetPlayBGM() const;        // -1 for none
  float GetPlayTimeBGM() const;  // seconds; of whatever plays when the story has no music of its own
  bool IsLoadingBgm() const;     // the story's piece is on its way
  static std::string FileOfBgm(int bgmId);  // empty for one that is not listed

  // --- Sounds that last, in two slots ---

  void CommandPlayLoopSe(int seId, int volume, int slot);
  void CommandStopLoopSe(int fadeTime, int slot);
  void CommandStopAllLoopSe();

  // --- Sounds that pass, on a channel from 2 to 5 ---

  void CommandPlayShotSe(int seId, int volume, bool isWait, int channel);
  bool HasShotSeBegun(int channel) const;  // a short one may be over by the next frame
  bool ShouldWaitShotSePlaying(int channel) const;

  // --- Steps sound like the floor. Their numbers are those that the scripts' table of words gives. ---

  static int GetFootStepIDWalkComen();
  static int GetFootStepIDWalkGoaway();
  static int GetFootStepIDRunComen();
  static int GetFootStepIDRunGoaway();
  static int GetFootStepIDOneStep();
  static int ConvBackGroundDependFootStep(int backGroundId, int seId, bool isMC);
  static int ConvBackGroundDependFootStep(std::string_view floor, int seId);

 private:
  struct Fade {
    int current = 0, target = 0;  // up to MAX_VOLUME
    float endTime = 0;            // on the manager's clock

    void Step(float frame, float now);
    bool IsSilent() const { return current <= 0 && target <= 0; }
  };
  struct BgmElem {
    bool isUsed_ = false;
    int bgmId_ = -1;
    Fade volume_;
    int suspendVolume_ = 0;  // before the pause
    bool isLoop_ = true;
    bool isPause_ = false;    // it pauses, or fades to do so
    bool isUnPause_ = false;  // it goes on with the next frame
    float pauseTime_ = 0;     // where
    int failures_ = 0;        // to load
  };
  struct LoopSeElem {
    bool isUsed_ = false;
    int seId_ = -1;
    Fade volume_;
    int failures_ = 0;
  };

  static std::string FileOfSe(int seId);
  bool IsWorthAsking(const std::string& file, int& failures) const;
  BgmElem* CurrentBgm() { return currentBgmElemIdx_ < 0 ? nullptr : &bgmElems_[currentBgmElemIdx_]; }
  const BgmElem* CurrentBgm() const { return const_cast<StorySoundManager*>(this)->CurrentBgm(); }
  void UpdateBgm(int channel);
  void UpdateLoopSe(int channel);
  void EndBgm(int channel, const std::string& file);
  int OnThisFloor(int seId) const;
  bool HasEcho() const;

  SubEvent* scene_ = nullptr;  // none on a walk
  std::shared_ptr<SvrAssetManager> m_SvrAssetMgr;
  float lastDeltaTime_ = 0, passedTime_ = 0;
  std::array<BgmElem, MAX_BGM_CHANNEL> bgmElems_;
  int currentBgmElemIdx_ = -1;
  bool isBgmVolumeFadeWait_ = false;
  std::array<LoopSeElem, MAX_LOOP_SE_CHANNEL> loopSeElems_;
  bool isWaitShotSe_ = false;
  std::shared_ptr<bool> hasShotSeBegun_ = std::make_shared<bool>(false);  // the last one
};

}  // namespace game
