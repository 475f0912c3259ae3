// The draws on sale.
#pragma once

#include "game/gacha/data/MGachaGoods.h"
#include "game/util/Date.h"
#include "game/util/JSON2.h"

namespace game {

// What is on sale, and how far the player has got with each: the reply to GetGachaGoodsList.
void LoadGachaListDB(const JSON2Object& reply);

// By the calendar, and by the times that begin with the player's first day or with a campaign of hers.
bool IsGachaInTime(const MGachaGoods::One& goods, const Date& now);
Date CampaignEnd(const MGachaGoods::One& goods);

}  // namespace game
