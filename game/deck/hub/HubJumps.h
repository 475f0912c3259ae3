// What may lead a player to the members' hub, beside its tab.
#pragma once

#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/util/Util.h"

namespace game::HubJumps {

inline constexpr int PRACTICE = 15, SKILL_ROAD = 17, GIFT = 18;  // kinds of banners

inline bool IsInFirstLesson() {
  return Util::InRange(UserData::Get()->m_TutorialStep, Tutorial::Step::PRACTICE_START,
                       Tutorial::Step::PRACTICE_HOWTO);
}

}  // namespace game::HubJumps
