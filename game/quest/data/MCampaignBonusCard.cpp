/*
 * Looks up the bonus of a card or character within one campaign. The lists drop the rows of a
 * campaign that does not run now, and the value methods search those lists, so a bonus falls to 0
 * when the campaign ends.
 */
#include "game/quest/data/MCampaignBonusCard.h"

#include "game/quest/data/MCampaign.h"

namespace game {
namespace {

using One = MCampaignBonusCard::One;

// The member pointer picks the column that must be above 0, so one filter serves both cards and
// characters.
std::vector<Row<One>> ValidWith(const std::vector<Row<One>>& rows, int One::* id,
                                const MCampaign& campaigns) {
  std::vector<Row<One>> valid;
  for (const Row<One>& row : rows) {
    if ((*row).*id > 0 && row->IsValid(campaigns)) valid.push_back(row);
  }
  return valid;
}

}  // namespace

bool MCampaignBonusCardOne::IsValid(const MCampaign& campaigns) const {
  const Row<MCampaign::One> campaign = campaigns.GetCampaign(campaign_id);
  // An unknown campaign counts as not running.
  return campaign && campaign->IsNowWithinLoginDate();
}

std::vector<Row<One>> MCampaignBonusCard::GetCardList(int campaign_id, const MCampaign& campaigns) const {
  return ValidWith(GetList(campaign_id), &One::card_id, campaigns);
}

std::vector<Row<One>> MCampaignBonusCard::GetCharaList(int campaign_id, const MCampaign& campaigns) const {
  return ValidWith(GetList(campaign_id), &One::chara_id, campaigns);
}

std::vector<int> MCampaignBonusCard::GetCardIDList(int campaign_id, const MCampaign& campaigns) const {
  std::vector<int> ids;
  for (const Row<One>& row : GetCardList(campaign_id, campaigns)) ids.push_back(row->card_id);
  return ids;
}

int MCampaignBonusCard::GetCardBonusValue(int campaign_id, int card_id, int limitover,
                                          const MCampaign& campaigns) const {
  for (const Row<One>& row : GetCardList(campaign_id, campaigns)) {
    // The first matching row decides; rows are not added up. A rate of 20 with 5 for each
    // limitover gives 30 at limitover 2.
    if (row->card_id == card_id) return row->bonus_rate + limitover * row->bonus_limitover_rate;
  }
  return 0;
}

int MCampaignBonusCard::GetCharaBonusValue(int campaign_id, int chara_id, const MCampaign& campaigns) const {
  for (const Row<One>& row : GetCharaList(campaign_id, campaigns)) {
    // Characters have no limitover, so the plain rate is the whole bonus.
    if (row->chara_id == chara_id) return row->bonus_rate;
  }
  return 0;
}

}  // namespace game
