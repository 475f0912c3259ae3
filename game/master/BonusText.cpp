/*
 * Writes a bonus given in thousandths as a percentage with one decimal.
 */
#include "game/master/BonusText.h"

#include "game/master/MasterData.h"
#include "game/master/StrTable.h"

namespace game {

std::string Util::ToPerformanceBonusString(int bonus) {
  if (bonus < 1) return Format(STR_TABLE::SYS_FMT_PERCENT(), 0);
  // 7 splits into 0 and 7 and reads 0.7.
  return Format(MasterData::Texts().free_practice19(), Format("{0}.{1}", bonus / 10, bonus % 10));
}

}  // namespace game
