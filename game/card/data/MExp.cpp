/*
 * Answers what a rank needs and grants, with 0 or the bare base for a rank without a row.
 */
#include "game/card/data/MExp.h"

namespace game {

void MExp::Put(Row<One> one) {
  // Must come before the next line, which moves `one` away.
  maxLv = std::max(maxLv, one->lv);
  KeyedTable::Put(std::move(one));
}

int MExp::Next(int lv) const {
  const Row<One> rank = Get(lv);
  return rank ? rank->next : 0;
}

// Adds up the steps from lv to the first missing rank: steps 100 and 200 with exp 30 leave 270.
int MExp::NextMaxLv(int lv, int exp) const {
  std::int64_t missing = -std::int64_t{exp};
  for (Row<One> rank = Get(lv); rank; rank = Get(++lv)) missing += rank->next;
  return std::max(ClampToInt(missing), 0);
}

int MExp::MaxLp(int lv, int lp_base) const {
  const Row<One> rank = Get(lv);
  return lp_base + (rank ? rank->lp : 0);
}

int MExp::MaxFriend(int lv) const {
  const Row<One> rank = Get(lv);
  return rank ? rank->friend_ : 0;
}

}  // namespace game
