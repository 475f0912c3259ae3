// What the bus makes of a draw: how grand it is, which coats its passengers show at first, and through which
// towns it drives. None of it changes what was drawn.
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "game/card/data/CardRarity.h"

namespace game::BusRules {

enum class EBusType { NORMAL = 0, SR = 1, SSR = 2 };
using Roll = std::function<int(int least, int most)>;  // both ends count

using CardRarity::R, CardRarity::SR, CardRarity::SSR;
inline constexpr int BUS_TYPE_SSR_RATE = 70, BUS_TYPE_SR_RATE = 60, CHANCE_UP_RATE = 40,
                     CHANCE_UP_2RANK_RATE = 30;

EBusType DecideBusType(const std::vector<int>& rarities, const Roll& roll);
// The rarities that are shown at first. None is better than the bus, and one is as good if there is such a
// card.
std::vector<int> DecideChanceUp(const std::vector<int>& rarities, EBusType bus, const Roll& roll);
// Ids of small stages in the order of the drive. The best bus passes the home of its best passenger.
std::vector<int> ChooseTowns(EBusType bus, std::optional<int> birthplace_id, bool isLastAreaOpen,
                             const Roll& roll);

}  // namespace game::BusRules
