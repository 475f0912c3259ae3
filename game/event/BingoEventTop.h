// A bingo event.
#pragma once

#include "game/event/EventNamePage.h"

namespace game {

class BingoEventTop : public EventNamePage {};

}  // namespace game
