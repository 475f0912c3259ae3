// The card tools grow a card by the calls that a player makes, so they first give the player what those cost.
#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/Step.h"
#include "game/card/data/SkillRoadRules.h"
#include "game/player/data/Campaigns.h"
#include "game/util/JSON2.h"

namespace game {

class HaveCard;

namespace cardtools {

using Items = engine::OrderedMap<int, int>;

road::Walker WalkerOf(const HaveCard& card);
int CoinRate(records::TRAINING_TYPE kind, const HaveCard& card);  // per cent

engine::Step Supply(int money, Items items);  // on top of what the player has
// Up to these amounts. Money that the server refuses is taken back, and the tool goes on.
engine::Step TopUpItems(Items items);
engine::Step TopUpMoney(int money);

// Both leave purse and bag as the server tells them.
engine::Step SendPanels(int slot, road::PanelIDs panels, road::Bill bill);
engine::Step SendLesson(int slot, Items items, int exp, int money, int forceEffect);

}  // namespace cardtools
}  // namespace game
