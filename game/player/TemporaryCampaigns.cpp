/*
 * Tells which campaigns are running and how strong they are, by passing each question on to
 * UserData and keeping nothing itself. Most yes-or-no answers compare a rate with
 * CAMPAIGN_BASE_RATE: gains must lie above it, costs below. IsQuestCampaign joins the quest
 * questions into one.
 */
#include "game/player/TemporaryData.h"
#include "game/player/UserData.h"

namespace game {

using records::DROPITEM_TYPE;
using records::EXP_TYPE;
using records::TRAINING_TYPE;

int TemporaryData::m_CardPracticeCampaignRate() const {
  return UserData::Get()->CheckGeneralCampaignGrowBonusRate();
}
bool TemporaryData::IsCardPracticeCampaign() const {
  // Strictly above: a rate equal to the base means that no campaign is running.
  return m_CardPracticeCampaignRate() > CAMPAIGN_BASE_RATE;
}

int TemporaryData::m_TrainingCoinDownRate(TRAINING_TYPE type, int chara_id, int card_id) const {
  return UserData::Get()->CheckGeneralCampaignCoinDownRate(type, chara_id, card_id);
}
bool TemporaryData::IsTrainingCoinDownRate(TRAINING_TYPE type, int chara_id, int card_id) const {
  // A discount, so the comparison is turned round: only a rate below the base counts.
  return m_TrainingCoinDownRate(type, chara_id, card_id) < CAMPAIGN_BASE_RATE;
}

int TemporaryData::m_LiveCoinCampaignRate(int questType, int card_id, int stage_id) const {
  return UserData::Get()->CheckGeneralCampaignCoinUpRate(questType, card_id, stage_id);
}
bool TemporaryData::IsLiveCoinCampaignRate(int questType, int stage_id) const {
  // Returned as it comes, without a comparison here; the call leaves out the card, unlike the one
  // for the rate above.
  return UserData::Get()->CheckGeneralCampaignCoinUpRate(questType, stage_id);
}

int TemporaryData::m_LiveDropCampaignRate(int questType, DROPITEM_TYPE type, int stage_id) const {
  return UserData::Get()->CheckGeneralCampaignDropUpRate(questType, type, stage_id);
}
bool TemporaryData::IsLiveDropCampaignRate(int questType, DROPITEM_TYPE type, int stage_id) const {
  return m_LiveDropCampaignRate(questType, type, stage_id) > CAMPAIGN_BASE_RATE;
}
int TemporaryData::m_LiveDropCampaignPlus(int questType, int card_id, int stage_id) const {
  return UserData::Get()->CheckGeneralCampaignDropPlus(questType, card_id, stage_id);
}
bool TemporaryData::IsLiveDropCampaignPlus(int questType, int stage_id) const {
  // Also asked without a card and returned directly. The counterpart above gives a number for one
  // card.
  return UserData::Get()->CheckGeneralCampaignDropPlus(questType, stage_id);
}

int TemporaryData::m_LiveLpCampaignRate(int questType, int stage_id, int quest_id) const {
  return UserData::Get()->CheckGeneralCampaignLpDownRate(questType, stage_id, quest_id);
}
bool TemporaryData::IsLiveLpCampaignRate(int questType, int stage_id) const {
  // Asks with quest id 0, so the answer is not tied to a particular quest; lower LP cost is the
  // gain here, hence below the base.
  return m_LiveLpCampaignRate(questType, stage_id, 0) < CAMPAIGN_BASE_RATE;
}

int TemporaryData::m_LiveExpCampaignRate(int questType, EXP_TYPE type, int stage_id) const {
  return UserData::Get()->CheckGeneralCampaignExpUpRate(questType, type, stage_id);
}
bool TemporaryData::IsLiveExpCampaignRate(int questType, EXP_TYPE type, int stage_id) const {
  return m_LiveExpCampaignRate(questType, type, stage_id) > CAMPAIGN_BASE_RATE;
}

bool TemporaryData::IsQuestCampaign(int questType, int stage_id) const {
  // One running campaign is enough, and the checks stop at the first that is found. Drops and
  // experience are asked with NONE in place of a particular type. A new kind of quest campaign has
  // to be added here as well, or this will not report it.
  return IsLiveCoinCampaignRate(questType, stage_id) ||
         IsLiveDropCampaignRate(questType, DROPITEM_TYPE::NONE, stage_id) ||
         IsLiveDropCampaignPlus(questType, 0) ||  // extra drops are told for the whole kind of quests
         IsLiveLpCampaignRate(questType, stage_id) ||
         IsLiveExpCampaignRate(questType, EXP_TYPE::NONE, stage_id);
}

}  // namespace game
