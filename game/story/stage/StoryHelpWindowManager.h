// Pages of help with a picture.
#pragma once

#include "game/story/SubEvent.h"

namespace game {

class SubEvent::StoryHelpWindowManager {
 public:
  explicit StoryHelpWindowManager(SubEvent& scene);

  void Update();  // once a frame

 private:
  SubEvent& scene_;
};

}  // namespace game
