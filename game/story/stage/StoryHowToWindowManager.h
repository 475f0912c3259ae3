// How-to pages that are turned.
#pragma once

#include "game/story/SubEvent.h"

namespace game {

class SubEvent::StoryHowToWindowManager {
 public:
  explicit StoryHowToWindowManager(SubEvent& scene);

  void Update();  // once a frame

 private:
  SubEvent& scene_;
};

}  // namespace game
