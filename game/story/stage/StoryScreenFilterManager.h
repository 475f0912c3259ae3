// Colours, blurs, bars and transitions over the stage.
#pragma once

#include "game/story/SubEvent.h"

namespace game {

class SubEvent::StoryScreenFilterManager {
 public:
  explicit StoryScreenFilterManager(SubEvent& scene);

  void Update();  // once a frame

 private:
  SubEvent& scene_;
};

}  // namespace game
