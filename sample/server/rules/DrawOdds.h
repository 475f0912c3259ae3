// How likely each prize of a draw is. A rarity comes up by the weights of the goods' group; within it all
// prizes of the case are alike, but that a featured one counts several times.
#pragma once

#include <vector>

#include "game/gacha/data/MGachaDrop.h"
#include "game/gacha/data/MGachaGoods.h"
#include "sample/server/Tables.h"

namespace sample {

using Prize = game::Row<game::MGachaDrop::One>;

// The last of several draws keeps the promise of the goods, if none before has.
std::vector<Prize> DrawPrizes(const Tables& tables, const game::MGachaGoods::One& goods, int count);

}  // namespace sample
