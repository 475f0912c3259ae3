// For testers who leave the first run out, or a part of it.
#pragma once

#include "engine/base/Step.h"

namespace game {

// Has the server give the cards that the first run would still bring from `step` on. It moves the account's
// step, so the caller stores the right one afterwards.
engine::Step PushFirstRunCards(int step);

}  // namespace game
