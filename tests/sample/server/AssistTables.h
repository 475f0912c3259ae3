// The sample world has no assist cards. These are two for tests, which bloom four times.
#pragma once

#include "game/card/data/MAssistCard.h"
#include "game/card/data/MAssistCardBloomingTables.h"
#include "game/card/data/MAssistCardExp.h"
#include "game/card/data/MAssistSkillRoad.h"
#include "game/card/data/MCardBloomingItemList.h"
#include "game/card/data/MCardLimitOverParam.h"
#include "sample/server/Tables.h"

namespace sample {

// Each table is parsed from text whose first row names the columns, and is written over the one
// that tables already points to, so call this before a test reads them. Card 1, of rarity 4, is
// the one to level and bloom: card 2, of rarity 2, has no rows for levels, blooms, prices or
// panels. The level rows run to 4, which leaves room for max_lv 3 and the 1 more from panel 21,
// whose parent is panel 11.
inline void FillAssistTables(const Tables& tables) {
  *tables.assist_cards = *game::MAssistCard::Create(
      "assist_card_id,name,rarity,blooming_item_type\n1,夜裡的海螺,4,1\n2,收攤以後,2,1\n");
  *tables.assist_levels =
      *game::MAssistCardExp::Create("rarity,level,next\n4,1,60\n4,2,100\n4,3,100\n4,4,100\n");
  *tables.assist_blooms = *game::MCardLimitOverParam::Create("type,limitover,max_lv\n4,0,3\n");
  *tables.assist_bloom_prices = *game::MAssistCardBloomingTables::Create(
      "rarity,stage,item1_id,item1_num,coin\n4,1,3201,1,10\n4,2,3201,2,20\n");
  *tables.assist_bloom_leftovers =
      *game::MCardBloomingItemList::Create("id,getItemType,item_id,item_cnt\n1,1,2001,3\n");
  *tables.assist_roads = *game::MAssistSkillRoad::Create(
      "type,panel_id,parent,level,bp,item1_id,item1_num,level_limit_plus\n4,11,0,1,5,3201,1,0\n4,21,11,3,7,0,"
      "0,1\n");
}

}  // namespace sample
