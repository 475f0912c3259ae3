// The stories that the rewards of missions have just opened.
#pragma once

#include "game/story/select/OpenedStories.h"

namespace game {

class MissionStoryDialog : public OpenedStories {
 public:
  void SetUnlockStory(const std::vector<Story>& stories);
  Step Drive() override;

 protected:
  void HasRead(Story story) override;
};

}  // namespace game
