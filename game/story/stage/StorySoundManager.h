// The story's music, sounds and their volumes.
#pragma once

#include "game/story/SubEvent.h"

namespace game {

class SubEvent::StorySoundManager {
 public:
  explicit StorySoundManager(SubEvent& scene);

  void Update();  // once a frame

 private:
  SubEvent& scene_;
};

}  // namespace game
