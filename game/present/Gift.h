// The present box.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class Gift : public NamePage {};

}  // namespace game
