// Balloons with a face.
#pragma once

#include "game/story/SubEvent.h"

namespace game {

class SubEvent::StoryBalloonWindowManager {
 public:
  explicit StoryBalloonWindowManager(SubEvent& scene);

  void Update();  // once a frame

 private:
  SubEvent& scene_;
};

}  // namespace game
