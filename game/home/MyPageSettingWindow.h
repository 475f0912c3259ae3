// What the home screen shows: card, background and music.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class MyPageSettingWindow : public NamePage {};

}  // namespace game
