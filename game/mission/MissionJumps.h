// Whether the player can get on with a mission at the place to which its button leads, and setting out.
#pragma once

#include <optional>
#include <string>

#include "game/mission/data/MMission.h"

namespace game::MissionJumps {

struct Obstacle {  // as its dialog tells it
  std::string heading, content;
};
using Check = std::optional<Obstacle>;

Check SealedPlace(const MMission::One& mission);     // the first run has not opened it yet
Check JumpOrderError(const MMission::One& mission);  // the task cannot be worked on
Check LockedLimited();                               // older data keep limited missions for later

void Record(const Row<MMission::One>& mission, int tab);  // in JumpData

}  // namespace game::MissionJumps
