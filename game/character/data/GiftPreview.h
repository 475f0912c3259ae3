// What so many of one gift would do to the trust in a card. Trust counts from nothing here, over all levels.
#pragma once

#include "game/card/data/MCardTrustExp.h"

namespace game {

struct GiftPreview {
  const MCardTrustExp* table = nullptr;
  int type = 0;      // of the card's trust
  int total = 0;     // that it has
  int maxLevel = 0;  // that it can reach
  int points = 0;    // of one gift
  int held = 0;

  int Level(int count) const { return LevelAt(TotalWith(count)); }
  bool CanAdd(int count) const { return count < held && Level(count) < maxLevel; }
  int Most(int count) const;  // the least from `count` on that reaches the top, or all that are held
  int TotalWith(int count) const;

  int LevelAt(int trust) const;
  float FillAt(int trust) const;  // of the gauge
};

}  // namespace game
