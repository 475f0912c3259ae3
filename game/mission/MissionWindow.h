// Missions, and the rewards of those that are done.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class MissionWindow : public NamePage {
 public:
  int MissionCount = 0;             // rewards that wait, before and after
  bool m_UpdatePresentBox = false;  // some went into the present box
};

}  // namespace game
