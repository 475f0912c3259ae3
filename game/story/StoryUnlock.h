// Opens stories with keys.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class StoryUnlock : public NamePage {
 public:
  void SetKeepStatus(int keepStatus) {
    if (keepStatus != -1) m_KeepStatus = keepStatus;
  }

 private:
  int m_KeepStatus = 0;
};

}  // namespace game
