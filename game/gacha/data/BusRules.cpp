/*
 * Picks the bus for a draw, the rarities shown at first and the stages on the way, with chances
 * decided by the given roll and no state kept between calls. The bus from DecideBusType is meant
 * as the input of the other two.
 */
#include "game/gacha/data/BusRules.h"

#include <algorithm>
#include <iterator>
#include <utility>

namespace game::BusRules {

namespace {

constexpr int VIEWS = 3;  // of each area
// Three neighbours make one area, so 27 ids give 9 areas; the last three drop out while the last
// area is closed.
constexpr int MiniCharaBackgroundIds[] = {56,  76,  98,  118, 122, 141, 149, 157, 153,
                                          171, 174, 176, 190, 197, 195, 217, 229, 221,
                                          238, 240, 248, 263, 265, 280, 414, 418, 420};
constexpr int TOWNS[] = {4, 6, 9};  // by the kind of bus

bool Happens(int percent, const Roll& roll) {
  return roll(1, 100) <= percent;
}

bool Has(const std::vector<int>& rarities, int rarity) {
  return std::ranges::count(rarities, rarity) > 0;
}

int Take(std::vector<int>& from, int index) {
  const int taken = from[index];
  from.erase(from.begin() + index);
  return taken;
}

}  // namespace

EBusType DecideBusType(const std::vector<int>& rarities, const Roll& roll) {
  if (Has(rarities, SSR) && Happens(BUS_TYPE_SSR_RATE, roll)) return EBusType::SSR;
  // With an SSR card this is a second chance: 30% miss the first roll and 60% of those get SR, so
  // 18% end as SR and 12% as NORMAL.
  if ((Has(rarities, SSR) || Has(rarities, SR)) && Happens(BUS_TYPE_SR_RATE, roll)) return EBusType::SR;
  return EBusType::NORMAL;
}

std::vector<int> DecideChanceUp(const std::vector<int>& rarities, EBusType bus, const Roll& roll) {
  const int promised = bus == EBusType::SSR ? SSR : SR;
  // Who keeps the promise of the bus: the first card of its rarity, or else the first better one.
  const int keeper = Has(rarities, promised) ? promised : SSR;
  bool isKept = false;
  const auto lowered = [&] { return Happens(CHANCE_UP_2RANK_RATE, roll) ? R : SR; };
  const auto shownAs = [&](int rarity) {
    if (rarity < SR) return rarity;
    if (bus == EBusType::NORMAL) return R;
    if (rarity == keeper && !std::exchange(isKept, true)) return promised;
    if (rarity == SR) return Happens(CHANCE_UP_RATE, roll) ? R : SR;
    // On an SSR bus a further SSR card stays SSR in 60% of cases, shows SR in 28% and R in 12%; on
    // an SR bus it is always lowered.
    return bus == EBusType::SR || Happens(CHANCE_UP_RATE, roll) ? lowered() : SSR;
  };
  std::vector<int> shown;
  for (const int rarity : rarities) shown.push_back(shownAs(rarity));
  return shown;
}

std::vector<int> ChooseTowns(EBusType bus, std::optional<int> birthplace_id, bool isLastAreaOpen,
                             const Roll& roll) {
  std::vector<int> candidates(std::begin(MiniCharaBackgroundIds),
                              std::end(MiniCharaBackgroundIds) - (isLastAreaOpen ? 0 : VIEWS));
  const int areas = static_cast<int>(candidates.size()) / VIEWS;
  std::optional<int> home;
  // Birthplaces 0 and 1 both mean the first area; 3 picks index 6 to 8. Taking it from the
  // candidates keeps it from coming up twice.
  if (bus == EBusType::SSR && birthplace_id && *birthplace_id >= 0 && *birthplace_id <= areas)
    home = Take(candidates, std::max(*birthplace_id - 1, 0) * VIEWS + roll(0, VIEWS - 1));

  std::vector<int> towns;
  for (int left = TOWNS[static_cast<int>(bus)] - (home ? 1 : 0); left > 0; --left)
    towns.push_back(Take(candidates, roll(0, static_cast<int>(candidates.size()) - 1)));
  if (home) towns.insert(towns.begin() + roll(0, static_cast<int>(towns.size())), *home);
  return towns;
}

}  // namespace game::BusRules
