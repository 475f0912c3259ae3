// What the points of an event bring.
#pragma once

#include "game/event/data/MEventSchedule.h"
#include "game/frame/NamePage.h"

namespace game {

class EventPointRewardDialog : public NamePage {
 public:
  enum class Tab { POINT = 0 };

  void SetEvent(Row<MEventSchedule::One> schedule, Tab tab) {
    m_Schedule = std::move(schedule);
    m_Tab = tab;
  }

 private:
  Row<MEventSchedule::One> m_Schedule;
  Tab m_Tab = Tab::POINT;
};

}  // namespace game
