// Large pictures in front of the stage.
#pragma once

#include "game/story/SubEvent.h"

namespace game {

class SubEvent::StoryStillManager {
 public:
  explicit StoryStillManager(SubEvent& scene);

  void Update();  // once a frame

 private:
  SubEvent& scene_;
};

}  // namespace game
