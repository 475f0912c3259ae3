// The box with a remark or a question.
#pragma once

#include "game/story/SubEvent.h"

namespace game {

class SubEvent::StoryBoxWindowManager {
 public:
  explicit StoryBoxWindowManager(SubEvent& scene);

  void Update();  // once a frame

 private:
  SubEvent& scene_;
};

}  // namespace game
