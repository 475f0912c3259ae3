// The place behind everything, with its sky and clouds.
#pragma once

#include "game/story/SubEvent.h"

namespace game {

class SubEvent::StoryBackGroundManager {
 public:
  explicit StoryBackGroundManager(SubEvent& scene);

  void Update();  // once a frame

 private:
  SubEvent& scene_;
};

}  // namespace game
