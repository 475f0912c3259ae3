// The cut-in pictures of a concert.
#pragma once

#include "game/story/SubEvent.h"

namespace game {

class SubEvent::StoryConcertWUManager {
 public:
  explicit StoryConcertWUManager(SubEvent& scene);

  void Update();  // once a frame

 private:
  SubEvent& scene_;
};

}  // namespace game
