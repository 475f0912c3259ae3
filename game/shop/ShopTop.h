// The shop. JumpData's banner_jump_param says which tab opens first.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class ShopTop : public NameTab {};

}  // namespace game
