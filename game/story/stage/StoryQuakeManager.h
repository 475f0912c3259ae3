// Shakes the place and the characters, not the windows.
#pragma once

#include <array>

#include "game/story/SubEvent.h"

namespace game {

class SubEvent::StoryQuakeManager {
 public:
  static constexpr float MAX_QUAKE_COORD = 6;  // units

  explicit StoryQuakeManager(SubEvent& scene);

  void Update();  // once a frame

  // In tenths of a second until it is at its strongest, and until it is over. Below 0 they do nothing.
  void CommandQuakePlay(int toMaxTimeOnScript);
  void CommandQuakeStop(int toStopTimeOnScript);

 private:
  SubEvent& scene_;
  std::array<Ref<engine::Node>, 2> targetRectTransforms_;
  bool isQuakeEnable_ = false;
  float currentQuakeScale_ = 0;  // strength, 0 to 1
  int quakeDirection_ = 0;       // 1 while it grows, -1 while it dies down
  float targetTime_ = 0;
};

}  // namespace game
