/*
 * Works out the trust, level and gauge that a number of gifts would lead to, without changing the
 * card.
 */
#include "game/character/data/GiftPreview.h"

#include <algorithm>

#include "engine/base/Number.h"
#include "game/util/Maths.h"

namespace game {

int GiftPreview::TotalWith(int count) const {
  // Multiplied in 64 bits and then clamped, so large counts cannot overflow.
  return engine::ClampToInt(total + std::int64_t{points} * count);
}

int GiftPreview::Most(int count) const {
  while (CanAdd(count)) ++count;
  return count;
}

int GiftPreview::LevelAt(int trust) const {
  return std::min(table->GetLv(type, trust), maxLevel);
}

float GiftPreview::FillAt(int trust) const {
  const int level = LevelAt(trust);
  // The top level has no next one to measure against, so the gauge is full.
  if (level >= maxLevel) return 1;
  return Util::NormalizeValue(static_cast<float>(trust - table->GetTotalExp(type, level)),
                              static_cast<float>(table->GetNext(type, level + 1)));
}

}  // namespace game
