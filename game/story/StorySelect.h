// The stories that can be read, by kind.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class StorySelect : public NameTab {};

}  // namespace game
