// The monthly pass.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class ShopSubscDialog : public NamePage {};

}  // namespace game
