/*
 * Collects the rates of three kinds of bonus by card and hands the picker one lookup function for
 * each kind that has entries. Event rates come from the master tables and the player's own cards,
 * drop and coin rates from the campaigns in UserData. The rates are fixed when MarkRunningBonuses
 * runs, so a later change shows only after another call.
 */
#include "game/card/RunningBonuses.h"

#include "game/card/CardSelectScene.h"
#include "game/event/data/MEventBonusCard.h"
#include "game/event/data/MEventSchedule.h"
#include "game/master/MasterData.h"
#include "game/player/HaveCard.h"
#include "game/player/Tables.h"
#include "game/player/UserData.h"

namespace game {
namespace {

using Rates = engine::OrderedMap<int, int>;  // by card

constexpr int ALL_QUESTS = 0, BEST_STAGE = 0;

CardBonus LookUp(const Rates& rates) {
  // The function owns its copy of the rates, because the map it was made from is gone once
  // MarkRunningBonuses returns.
  return [kept = std::make_shared<Rates>(rates)](int card) { return kept->Get(card); };
}

Rates AtBestStage(const engine::OrderedMap<int, engine::OrderedMap<int, int>>& byStage) {
  Rates rates;
  for (const auto& [card, stages] : byStage) rates.Set(card, stages.Get(BEST_STAGE));
  return rates;
}

// Of two events that favour a card the first counts.
Rates EventBonuses() {
  const MasterData& tables = *MasterData::Get();
  Rates rates;
  for (const auto& row : OrEmpty(tables.mEventBonusCard).GetCardList(OrEmpty(tables.mEventSchedule))) {
    const auto card = UserData::Get()->GetHaveCard_id(row->card_id);
    // A card that the player lacks counts with limitOver 0. With a rate of 10, 5 more for each
    // limit over and limitOver 3, the bonus is 25.
    rates.PutIfAbsent(row->card_id,
                      row->bonus_rate + row->bonus_limitover_rate * (card ? card->limitOver : 0));
  }
  return rates;
}

}  // namespace

void MarkRunningBonuses(CardSelectScene& picker) {
  const UserData& user = *UserData::Get();
  if (const Rates events = EventBonuses(); !events.IsEmpty()) picker.SetEventCardFunc(LookUp(events));
  if (const Rates drops = AtBestStage(user.GetGeneralCampaignDropPlusDict(ALL_QUESTS)); !drops.IsEmpty())
    picker.SetDropBonusCardFunc(LookUp(drops));
  if (const Rates coins = AtBestStage(user.GetGeneralCampaignCoinUpRateDict(ALL_QUESTS)); !coins.IsEmpty())
    picker.SetCoinUpCardFunc(LookUp(coins));
}

}  // namespace game
