/*
 * Turns trust into levels and back by running sums of `next` over the rows of one type. The sums
 * are 64 bits wide and are clamped only on return. GetLv and GetNextVal need the rows in rising
 * order.
 */
#include "game/card/data/MCardTrustExp.h"

#include <climits>

namespace game {

int MCardTrustExp::GetNext(int type, int lv) const {
  const Row<One> one = Get(type, lv);
  return one ? one->next : 0;
}

int MCardTrustExp::GetMaxLv(int type) const {
  int highest = 0;
  for (const auto& [lv, one] : GetRows(type)) highest = std::max(highest, lv);
  return highest;
}

int MCardTrustExp::GetTotalExp(int type) const {
  // INT_MAX lets every row pass the level test.
  return GetTotalExp(type, INT_MAX);
}

int MCardTrustExp::GetTotalExp(int type, int lv) const {
  std::int64_t sum = 0;
  for (const auto& [level, one] : GetRows(type)) {
    if (level <= lv) sum += one->next;
  }
  return ClampToInt(sum);
}

// With steps 0, 100 and 200 for levels 1 to 3 the sums are 0, 100 and 300, so 250 gives level 2.
// Trust below the first sum gives 0.
int MCardTrustExp::GetLv(int type, int val) const {
  int reached = 0;
  std::int64_t sum = 0;
  for (const auto& [lv, one] : GetRows(type)) {
    sum += one->next;
    if (val >= sum) reached = lv;
  }
  return reached;
}

int MCardTrustExp::GetNextVal(int type, int next_lv) const {
  std::int64_t sum = 0;
  for (const auto& [lv, one] : GetRows(type)) {
    sum += one->next;
    if (lv == next_lv) return ClampToInt(sum);
  }
  return 0;
}

}  // namespace game
