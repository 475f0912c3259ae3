/*
 * Works out the price of a node once, when built: the full and the reduced cost of a run, and how
 * many runs are free or reduced. Of then needs only these fields.
 */
#include "game/player/QuestFare.h"

#include "engine/base/Number.h"
#include "game/player/Tables.h"
#include "game/player/UserData.h"
#include "game/util/Kinds.h"

namespace game {

// Concerts have no part in campaigns.
QuestFare::QuestFare(const MMainQuestAreaOne& node) : full(node.stamina), reduced(node.stamina) {
  constexpr int WHOLE = 100;  // per cent
  const UserData& user = *UserData::Get();
  const auto stage = Stages().Get(node.stage_id);
  // Both prices already equal the stamina, so leaving early means full price.
  if (!stage || node.area_type == AreaType::CONCERT) return;
  if (stage->type == QuestType::Local && user.IsPickupStage(node.stage_id))
    freeRuns = user.IsPlayedPickupToday(node.quest_id) ? 0 : 1;

  const auto campaign = user.CheckGeneralCampaignLpDown(stage->type, node.stage_id);
  if (!campaign || campaign->rate >= WHOLE) return;
  if (campaign->IsUnlimitCountLPDown()) {
    offer = Offer::ALL_RUNS;
    reducedRuns = std::numeric_limits<int>::max();
  } else if (campaign->IsLimitCountLPDown()) {
    offer = Offer::SOME_RUNS;
    reducedRuns = std::max(0, user.CheckGeneralCampaignLpDownCount(node.quest_id));
  } else if (campaign->IsFirstLPDown()) {
    offer = Offer::FIRST_CLEAR;
    reducedRuns = user.CheckGeneralCampaignLpDownFirstClear(node.quest_id) ? 0 : 1;
  }
  // Rounds down: 15 at a rate of 50 gives 750 / 100 = 7. The product is taken in 64 bits so it
  // cannot overflow.
  if (offer != Offer::NONE) reduced = ClampToInt(std::int64_t{full} * campaign->rate / WHOLE);
}

int QuestFare::Of(int runs) const {
  // Free runs go first, then reduced ones: 5 runs with 1 free, 2 reduced to 5 and a full price of
  // 10 cost 2 * 5 + 2 * 10 = 30.
  const int paid = std::max(0, runs - freeRuns), cheap = std::min(paid, reducedRuns);
  return ClampToInt(std::int64_t{reduced} * cheap + std::int64_t{full} * (paid - cheap));
}

}  // namespace game
