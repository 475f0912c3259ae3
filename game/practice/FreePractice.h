// Members practise by themselves while the player is away.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class FreePractice : public NamePage {};

}  // namespace game
