// Stages and their nodes open by themselves once their release has come.
#pragma once

#include "game/util/Release.h"

namespace game {

inline bool ReleaseAllQuests = false;  // a switch of the test menu

inline bool IsQuestReleased(const std::optional<Date>& date) {
  return ReleaseAllQuests || IsReleased(date);
}

}  // namespace game
