// The waist-up characters on the stage: eight slots, where they stand, what faces they show and who talks.
#pragma once

#include "game/story/SubEvent.h"

namespace game {

class SubEvent::StoryCharacterManager {
 public:
  explicit StoryCharacterManager(SubEvent& scene);

  void Update();  // once a frame

 private:
  SubEvent& scene_;
};

}  // namespace game
