// Shakes the stage.
#pragma once

#include "game/story/SubEvent.h"

namespace game {

class SubEvent::StoryQuakeManager {
 public:
  explicit StoryQuakeManager(SubEvent& scene);

  void Update();  // once a frame

 private:
  SubEvent& scene_;
};

}  // namespace game
