// The small figures on the stage: who is there, where they walk and what they do.
#pragma once

#include "game/story/SubEvent.h"

namespace game {

class StoryMiniCharaManager {
 public:
  explicit StoryMiniCharaManager(SubEvent& scene);

  void Update();  // once a frame

 private:
  SubEvent& scene_;
};

}  // namespace game
