// Campaigns that change prices. The tables tell when each runs; what it changes is known only here.
#pragma once

#include <optional>

#include "game/player/data/Campaigns.h"
#include "sample/server/Json.h"
#include "sample/server/Turn.h"

namespace game {
struct MMainQuestAreaOne;
}

namespace sample {

Json CampaignList(const Turn& turn);     // "generalCampaignList"
Json JoinedCampaigns(const Turn& turn);  // "campaignList": since when the player is in
Json GiveDrawPoints(const Turn& turn);   // "addedCeilingPointList": once in each run of their campaign
std::optional<std::int64_t> JoinedAt(const Turn& turn, int campaign_id);  // none unless it runs
int LpCost(const Turn& turn, const game::MMainQuestAreaOne& quest);       // of one run now
std::int64_t TrainingCost(const Turn& turn, game::records::TRAINING_TYPE kind, const Card& card,
                          std::int64_t coins);

}  // namespace sample
