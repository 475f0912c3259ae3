/*
 * Builds the middle of a cloud picture's file name: time 1 with season 2 gives "cloud_eve_win".
 */
#include "game/assets/FileName.h"

namespace game::FileName {

std::string CloudName(int time_zone, int season) {
  const char* time = time_zone == 1 ? "eve" : time_zone == 2 ? "nig" : "day";
  const char* part = season == 1 ? "sum" : season == 2 ? "win" : "spau";
  return Format("cloud_{0}_{1}", time, part);
}

}  // namespace game::FileName
