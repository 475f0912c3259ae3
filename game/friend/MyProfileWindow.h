// The player's own profile.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class MyProfileWindow : public NamePage {};

}  // namespace game
