// The members' hub: decks, growth, characters.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class CardDeckMenu : public NameTab {};

}  // namespace game
