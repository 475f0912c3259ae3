// Stages and their nodes open by themselves once their release has come.
#pragma once

#include "game/util/DebugFlag.h"
#include "game/util/Release.h"

namespace game {

inline bool IsQuestReleased(const std::optional<Date>& date) {
  return DebugFlag::Value(DebugFlag::Type::QUEST_IMPLEMENTAION) || IsReleased(date);
}

}  // namespace game
