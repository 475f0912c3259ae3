// The news.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class NoticeWindow : public NamePage {};

}  // namespace game
