// The menu of quests.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class QuestSelect : public NameTab {};

}  // namespace game
