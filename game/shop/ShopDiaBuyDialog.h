// The packs of jewels on offer. m_CommonStatus says where the player wants to go.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class ShopDiaBuyDialog : public NamePage {};

}  // namespace game
