// The box draw of an event.
#pragma once

#include <vector>

#include "game/event/data/MEventSchedule.h"
#include "game/frame/NamePage.h"

namespace game {

class BoxGachaTop : public NamePage {
 public:
  void SetEvent(Row<MEventSchedule::One> eventSchedule) {}
};

}  // namespace game
