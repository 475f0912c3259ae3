// The list of members.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class CharaListTest : public NameTab {};

}  // namespace game
