// Where a card can be had, as far as the tables tell.
#pragma once

#include "game/event/data/MEventPointReward.h"
#include "game/event/data/MEventRankingReward.h"
#include "game/event/data/MEventSchedule.h"
#include "game/gacha/data/MGachaCase.h"
#include "game/gacha/data/MGachaDrop.h"
#include "game/gacha/data/MGachaGoods.h"
#include "game/quest/data/MMainQuest.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/story/data/MMainStory.h"

namespace game::CardSources {

// Among the draws that have begun, be they over or not, that of the highest priority and then of the lowest
// id.
Row<MGachaGoods::One> FindGacha(int card_id, const MGachaDrop& drops, const MGachaGoods& goods,
                                const MGachaCase& cases, const Date& now);

// The last event that gives it for points, else for a place in its ranking; 0 for none. A revival does not
// replace the event that it revives.
int FindEvent(int card_id, const MEventPointReward& points, const MEventRankingReward& places,
              const MEventSchedule& schedule);

// Whether a main story gives it that can be reached by released stages.
bool IsStoryReward(int card_id, bool isAssist, const MMainStory& stories, const MMainQuestArea& areas,
                   const MMainQuest& stages);

}  // namespace game::CardSources
