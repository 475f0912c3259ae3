// Who leads an event.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class EventRanking : public NamePage {
 public:
  void SetEvent(int schedule_id) { m_ScheduleID = schedule_id; }

 private:
  int m_ScheduleID = 0;
};

}  // namespace game
