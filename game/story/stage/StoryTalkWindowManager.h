// The windows in which lines are read: talk, narration and floating text.
#pragma once

#include "game/story/SubEvent.h"

namespace game {

class SubEvent::StoryTalkWindowManager {
 public:
  explicit StoryTalkWindowManager(SubEvent& scene);

  void Update();  // once a frame

 private:
  SubEvent& scene_;
};

}  // namespace game
