// Tells what has just been unlocked.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class StoryUnlock : public NamePage {
 public:
  Step Drive() override;
  bool IsFullScreen() const override { return false; }
  void SetKeepStatus(int keepStatus) {
    if (keepStatus != -1) m_KeepStatus = keepStatus;
  }

 private:
  int m_KeepStatus = 0;
};

}  // namespace game
