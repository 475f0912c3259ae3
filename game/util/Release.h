// Content is delivered ahead of its release. A row that names a release keeps its date and is live from that
// moment on; a row without one, or with an unknown one, is always live.
#pragma once

#include <optional>

#include "engine/base/Callable.h"
#include "game/util/Date.h"

namespace game {

// The date of a release id, from the table that the registry of tables has put in force.
std::optional<Date> ReleaseDate(int implementation_id);
void SetReleaseDates(Callable<std::optional<Date>(int)> find);

// By the calendar clock; live at the very second of the date.
bool IsReleased(const std::optional<Date>& date);

}  // namespace game
