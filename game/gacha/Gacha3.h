// The draws on offer. GachaId says which one opens first.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class Gacha3 : public NameTab {};

}  // namespace game
