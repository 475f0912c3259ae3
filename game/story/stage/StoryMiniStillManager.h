// Small pictures that slide in.
#pragma once

#include "game/story/SubEvent.h"

namespace game {

class SubEvent::StoryMiniStillManager {
 public:
  explicit StoryMiniStillManager(SubEvent& scene);

  void Update();  // once a frame

 private:
  SubEvent& scene_;
};

}  // namespace game
