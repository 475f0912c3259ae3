// Sets the calendar clock, by which tables open and close.
#pragma once

#include "engine/base/Clock.h"
#include "game/util/Clocks.h"

namespace game {

inline void SetCalendar(const char* date) {
  Util::UpdateSvrTime(Date(date).GetUnixTime() - Date::JAPANESE_TIMEZONE, clock::RealSeconds());
}

}  // namespace game
