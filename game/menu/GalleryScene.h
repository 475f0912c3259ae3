// What the player has collected.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class GalleryScene : public NamePage {};

}  // namespace game
