// The window of choices.
#pragma once

#include "game/story/SubEvent.h"

namespace game {

class SubEvent::StorySelectWindowManager {
 public:
  explicit StorySelectWindowManager(SubEvent& scene);

  void Update();  // once a frame

 private:
  SubEvent& scene_;
};

}  // namespace game
