// Effects of particles that last, and those that pass.
#pragma once

#include "game/story/SubEvent.h"

namespace game {

class SubEvent::StoryLoopEffectManager {
 public:
  explicit StoryLoopEffectManager(SubEvent& scene);

  void Update();  // once a frame

 private:
  SubEvent& scene_;
};

}  // namespace game
