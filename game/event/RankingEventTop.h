// An event with points, and perhaps a ranking.
#pragma once

#include "game/event/EventNamePage.h"

namespace game {

class RankingEventTop : public EventNamePage {};

}  // namespace game
