// How a prize of a box is shown.
#pragma once

#include <string>

#include "game/gacha/data/MBoxGachaDrop.h"

namespace game {

struct BoxPrize {
  explicit BoxPrize(const Row<MBoxGachaDropOne>& drop);

  bool IsKnown() const { return !icon.empty(); }  // the tables have its row and its thing
  bool IsCard() const;

  int kind = 0;  // an ItemType
  int id = 0, count = 0;
  int rarity = 0;  // of a card
  std::string name, icon;
};

// What one draw has brought.
struct BoxGachaResult {
  int m_PrizeId = 0;
  int m_Itemqty = 0;
};

}  // namespace game
