/*
 * Reads the pieces of music and derives their bonus, pace and short names.
 */
#include "game/quest/data/MMainQuestBgm.h"

namespace game {
namespace {

std::string Shortened(const std::string& name, std::size_t length) {
  // The ellipsis takes the place of one unit, so a cut name is exactly as long as allowed.
  return UnitCount(name) <= length ? name : UnitSubstring(name, 0, length - 1) + "…";
}

}  // namespace

void MMainQuestBgmOne::Columns(ColumnList<MMainQuestBgmOne>& columns) {
  using One = MMainQuestBgmOne;
  columns("id", &One::bgm_id)("hms_id", &One::hms_id)("name", &One::name)("composer", &One::composer);
  columns("max_exp", &One::max_exp)("attr", &One::attr);
  columns("buff_rate", &One::buff_rate)("buff_rate_max", &One::buff_rate_max);
  columns("tempo", &One::tempo);
}

void MMainQuestBgmOne::Finish() {
  // Removed once on loading, so the marks do not count towards the length of the short names.
  name = ReplaceAll(std::move(name), "|", "");
}

float MMainQuestBgmOne::BuffRate(int exp) const {
  // Without a maximum there is nothing to divide by, and the rate stays at its start.
  if (max_exp < 1) return buff_rate;
  const float more = (buff_rate_max - buff_rate) * static_cast<float>(exp);
  // From 10 to 30 with max_exp 200, an exp of 50 gives 15. The exp is not limited here.
  return buff_rate + more / static_cast<float>(max_exp);
}

float MMainQuestBgmOne::Pace() const {
  constexpr float DRAWN_FOR = 120;
  // A tempo of 180 gives 1.5; an unknown one gives the normal pace of 1.
  return tempo > 0 ? tempo / DRAWN_FOR : 1;
}

std::string MMainQuestBgmOne::Name14() const {
  return Shortened(name, 14);
}

std::string MMainQuestBgmOne::Name19() const {
  return Shortened(name, 19);
}

}  // namespace game
