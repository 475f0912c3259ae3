/*
 * UpdateCutinDate stores tomorrow's date, and IsCutinActive stays false until the calendar reaches
 * it; with no date stored it is true.
 */
#include "game/player/data/Config.h"

#include "game/util/Clocks.h"

namespace game::records {

bool Config::IsCutinActive() const {
  return !last_cutin_date || *last_cutin_date <= Util::JapaneseDate();
}
void Config::UpdateCutinDate() {
  last_cutin_date = Date((Util::JapaneseDate() + Date::DAY).ToFormattedDayString());
}

}  // namespace game::records
