// Friends, and who wants to be one.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class FriendWindow : public NamePage {};

}  // namespace game
