// How the game works, by topic.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class HelpWindow : public NamePage {};

}  // namespace game
