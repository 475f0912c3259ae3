// The screens that only show their name.
#include "game/frame/Root.h"
#include "game/player/JumpData.h"
#include "game/player/UserData.h"

namespace game {}  // namespace game
