/*
 * Keeps one lookup for the whole program; SetReleaseDates must install it before ReleaseDate is
 * asked, which calls it without a test.
 */
#include "game/util/Release.h"

#include "game/util/Clocks.h"

namespace game {
namespace {

Callable<std::optional<Date>(int)> find_date;

}  // namespace

std::optional<Date> ReleaseDate(int implementation_id) {
  return find_date(implementation_id);
}

void SetReleaseDates(Callable<std::optional<Date>(int)> find) {
  find_date = std::move(find);
}

bool IsReleased(const std::optional<Date>& date) {
  return !date || *date <= Util::JapaneseDate();
}

}  // namespace game
