// The place behind everything, with its sky and clouds.
//
// Two layers take turns, so that a new place can fade in over the old one. Each works through steps of its
// own, one a frame.
#pragma once

#include <array>
#include <memory>
#include <string>
#include <string_view>

#include "game/story/SubEvent.h"

namespace game {

class SubEvent::StoryBackGroundManager {
 public:
  static constexpr int N_LAYERS = 2;
  static constexpr float FADE_TIME_DEFAULT = 0.5f, FADE_TIME_SLOW = 1;

  class LayerElem;  // StoryBackGroundLayer.h

  explicit StoryBackGroundManager(SubEvent& scene);
  ~StoryBackGroundManager();

  void Update();  // once a frame
  void Release();

  // The place must have been asked for; what has not arrived is left out. The script waits for so many tenths
  // of a second.
  void CommandDispBackGround(const std::string& backGroundId, std::string_view effect,
                             std::string_view brightness, int waitTime, float x, float y, bool isMC);
  void CommandDelBackGround(std::string_view effect, int waitTime);
  void CommandMoveBackGround(float startTime, float startBgmTime, float x, float y, float time);

  bool ShouldWait() const { return isWaitNow_; }
  bool GetProc() const;  // something comes or goes

  // What the last command showed.
  bool isCurrnetBackGroundMC = false;
  int currnetBackGroundId = -1;

 private:
  void Crossfade();

  SubEvent& scene_;
  std::array<std::unique_ptr<LayerElem>, N_LAYERS> layerElems_;
  float passedTime_ = 0;
  int nextUsableLayerIdx_ = 0, latestLayerIdx_ = 0;
  bool isWaitNow_ = false;
  float waitTargetTime_ = 0;
};

}  // namespace game
