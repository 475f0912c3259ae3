// The boxes of an event.
#pragma once

#include "game/event/data/MEventSchedule.h"
#include "game/frame/NamePage.h"

namespace game {

class BoxGachaTop : public NamePage {
 public:
  void SetEvent(Row<MEventSchedule::One> schedule) { m_Schedule = std::move(schedule); }

 private:
  Row<MEventSchedule::One> m_Schedule;
};

}  // namespace game
