/*
 * Splits a character's trust into a level and a remainder, walking the rows in rising order of
 * level.
 */
#include "game/card/data/MCharaTrustLvCsv.h"

namespace game {

int MCharaTrustLvCsv::GetLv(int val) const {
  // Trust short of the first step still counts as level 1.
  int reached = 1;
  std::int64_t sum = 0;
  for (const auto& [lv, one] : dict) {
    sum += one->next;
    if (val >= sum) reached = lv;
  }
  return reached;
}

// With steps 0, 100 and 200, trust of 250 leaves 150.
int MCharaTrustLvCsv::GetRemainingExp(int val) const {
  for (const auto& [lv, one] : dict) {
    if (val < one->next) break;
    val -= one->next;
  }
  return val;
}

int MCharaTrustLvCsv::GetNextVal(int next_lv) const {
  const Row<One> one = Get(next_lv);
  return one ? one->next : 0;
}

}  // namespace game
