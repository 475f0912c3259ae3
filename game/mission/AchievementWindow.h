// The player's titles, and which of them are worn. Changes UserData::AchievementIDs and newAchievementCount.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class AchievementWindow : public NamePage {};

}  // namespace game
