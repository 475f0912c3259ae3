/*
 * Keeps the level rows by rarity and sums the experience between levels. The constructor makes the
 * rarities, Put fills them and the getters answer null or 0 where nothing is found.
 */
#include "game/card/data/CardInfo.h"

namespace game {

CardInfo::CardInfo() {
  for (int rarity = 1; rarity <= MAX_RARE_; ++rarity) dict.Set(rarity, std::make_shared<Rare>());
}

void CardInfo::Put(Row<One> one) {
  const Row<Rare> rare = GetRare(one->rarity);
  // A row with a rarity outside 1 to MAX_RARE_ is dropped.
  if (!rare) return;
  // Read before the row is moved away in the next call.
  const int level = one->level;
  rare->card_exp_table.Set(level, std::move(one));
}

Row<CardInfo::One> CardInfo::GetOne(int type, int Lv) const {
  const Row<Rare> rare = GetRare(type);
  return rare ? rare->card_exp_table.Get(Lv) : nullptr;
}

int CardInfo::GetExp(int type, int Lv) const {
  const Row<One> one = GetOne(type, Lv);
  return one ? one->next_exp_total_ : 0;
}

int CardInfo::GetMaxExp(int type, int NowLv, int LimitLv) const {
  const Row<Rare> rare = GetRare(type);
  if (!rare) return 0;
  const int levels = static_cast<int>(rare->card_exp_table.Count());
  std::int64_t sum = 0;
  for (int level = 1; level <= levels && level < LimitLv; ++level) {
    // NowLv 3 and LimitLv 6 add levels 4 and 5; what level 3 itself needs is left out.
    if (level > NowLv) sum += GetExp(type, level);
  }
  return ClampToInt(sum);
}

}  // namespace game
