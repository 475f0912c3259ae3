/*
 * Gathers what cards gain from the events and campaigns open at the moment of the visit, and picks
 * the warning shown about them. InitBonus comes first: it fills the bonus rows, the drop and coin
 * tables and the two ids, which the value methods then read. With a quest, its own row names one
 * event and one campaign; without one, the rows of the open events and ticket campaigns are
 * pooled. The value methods answer for one card id and give 0 where nothing applies.
 */
#include "game/deck/FormationEdit.h"

#include "engine/ui/Label.h"
#include "game/event/data/MEventBonusCard.h"
#include "game/event/data/MEventConcertBlooming.h"
#include "game/event/data/MEventSchedule.h"
#include "game/master/MUtility.h"
#include "game/player/HaveCard.h"
#include "game/player/Tables.h"
#include "game/player/TemporaryData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/quest/data/MCampaign.h"
#include "game/quest/data/MCampaignBonusCard.h"

namespace game {
namespace {

// All of one visit is judged by the moment at which it began.
const Date& EditDate() {
  return TemporaryData::Get()->m_DeckEditDate;
}

auto OpenEvents() {
  return OrEmpty(MasterData::Get()->mEventSchedule).GetOpendSchedule(EditDate());
}

auto TicketCampaigns() {
  return OrEmpty(MasterData::Get()->mCampaign).GetNowDropTicketCampaign(EditDate());
}

void Append(std::vector<Row<BonusCardOne>>& list, const auto& rows) {
  list.insert(list.end(), rows.begin(), rows.end());
}

}  // namespace

void FormationEdit::InitBonus() {
  const int questType = IsForQuest() ? m_MainQuest->type : 0;
  m_Conditions.powerups = MasterData::Get()->GetCardPowerupCampaign(EditDate(), questType);
  m_Conditions.SetMusic(IsForQuest() ? m_MainQuestBgm : nullptr);
  m_DropPlusCardList = UserData::Get()->GetGeneralCampaignDropPlusDict(questType);
  m_CoinUpCardList = UserData::Get()->GetGeneralCampaignCoinUpRateDict(questType);

  // The tutorial seal holds back campaigns only; event bonuses are still gathered below.
  const bool hasCampaigns = !Tutorial::SealCampaignBonus();
  if (IsForQuest()) {
    const MEventBonusCard& events = OrEmpty(MasterData::Get()->mEventBonusCard);
    m_OpendEvent = m_MainQuest->event_id;
    if (m_OpendEvent > 0)
      Append(m_EventBonusCard,
             IsConcert() ? events.GetCharaList(m_OpendEvent) : events.GetCardList(m_OpendEvent));
    m_DropCampaign = hasCampaigns ? m_MainQuest->campaign_id : 0;
    if (m_DropCampaign > 0) AddCampaignBonus(m_DropCampaign, IsConcert());
  } else {
    // The first event gives the id, but the rows come from every open one: with events 12 and 15
    // open, m_OpendEvent is 12 while m_EventBonusCard holds both.
    if (const auto events = OpenEvents(); !events.empty()) m_OpendEvent = events.front()->event_id;
    if (const auto campaigns = TicketCampaigns(); hasCampaigns && !campaigns.empty())
      m_DropCampaign = campaigns.front()->id;
    AddOpenBonuses();
  }

  // Without a quest two open events are needed here, so one event beside one campaign shows
  // nothing, though SpecialAttackCaution alone would count two.
  const std::string caution = IsForQuest() || OpenEvents().size() > 1 ? SpecialAttackCaution() : "";
  m_Window->Need<Label>("SpecialAttackText")->SetText(caution);
  ShowPart("SpecialAttackText", !caution.empty());
}

void FormationEdit::AddCampaignBonus(int campaign_id, bool byCharacter) {
  const MCampaignBonusCard& cards = OrEmpty(MasterData::Get()->mCampaignBonusCard);
  const MCampaign& campaigns = OrEmpty(MasterData::Get()->mCampaign);
  Append(m_EventBonusCard, byCharacter ? cards.GetCharaList(campaign_id, campaigns)
                                       : cards.GetCardList(campaign_id, campaigns));
}

// Appends without clearing, so a caller that refills the list must empty it first, as
// ChooseRecommendEvent does.
void FormationEdit::AddOpenBonuses() {
  for (const auto& run : OpenEvents())
    Append(m_EventBonusCard, OrEmpty(MasterData::Get()->mEventBonusCard).GetCardList(run->event_id));
  if (Tutorial::SealCampaignBonus()) return;
  for (const auto& campaign : TicketCampaigns()) AddCampaignBonus(campaign->id, false);
}

std::string FormationEdit::SpecialAttackCaution() const {
  // Events and campaigns are counted together: one event and one campaign make 2 and pass, a
  // single one does not.
  if (IsConcert() || OpenEvents().size() + TicketCampaigns().size() < 2) return {};
  if (!IsForQuest()) return MasterData::Texts().sort_card_bonus_caution1();
  return m_OpendEvent > 0 || m_DropCampaign > 0 ? MasterData::Texts().sort_card_bonus_caution2() : "";
}

// --- Events ---

Row<BonusCardOne> FormationEdit::FindBonus(int BonusCardOne::* column, int id) const {
  // The first match wins and nothing is summed. Events are appended before campaigns, so a card
  // listed in both gets its event row.
  const auto row = std::ranges::find(m_EventBonusCard, id, column);
  return row == m_EventBonusCard.end() ? nullptr : *row;
}

int FormationEdit::BloomBonus(const HaveCard* card) const {
  // A null card means the player does not own it, which is worth no bloom bonus.
  if (!card || !m_MainQuest || Tutorial::SealBloomConcertBonus()) return 0;
  const MasterData& tables = *MasterData::Get();
  return OrEmpty(tables.mEventConcertBlooming)
      .GetBloomBonusValue(card->chara_id(), card->master->rarity, card->limitOver, m_MainQuest->event_id,
                          OrEmpty(tables.mEventBonusCard));
}

int FormationEdit::EventBonusCardValue(int card_id) const {
  const Row<BonusCardOne> row = FindBonus(&BonusCardOne::card_id, card_id);
  if (!row) return 0;
  const auto card = UserData::Get()->GetHaveCard_id(card_id);
  // With a rate of 20, a limit-over rate of 5 and limitOver 3 this gives 20 + 5 * 3 = 35; a card
  // not owned gives the bare 20.
  return row->bonus_rate + (card ? row->bonus_limitover_rate * card->limitOver : 0);
}

int FormationEdit::EventBonusCharaValue(int card_id) const {
  const Row<MCardOne> card = MasterData::Find(&MasterData::mCard, card_id);
  const Row<BonusCardOne> row = card ? FindBonus(&BonusCardOne::chara_id, card->chara_id) : nullptr;
  // The row is found by character, so other cards of that character share its rate; only the bloom
  // part depends on the owned card.
  return row ? row->bonus_rate + BloomBonus(UserData::Get()->GetHaveCard_id(card_id).get()) : 0;
}

// --- More drops, more money. Without a quest the values of stage 0 count ---

bool FormationEdit::IsDropBonusStage() const {
  return !IsForQuest() ||
         TemporaryData::Get()->IsLiveDropCampaignPlus(m_MainQuest->type, m_MainQuest->stage_id);
}

bool FormationEdit::IsCoinUpStage() const {
  return !IsForQuest() ||
         TemporaryData::Get()->IsLiveCoinCampaignRate(m_MainQuest->type, m_MainQuest->stage_id);
}

int FormationEdit::DropBonusCardValue(int card_id) const {
  // A quest stage outside the campaign gives 0 even if the table lists the card.
  return IsDropBonusStage() ? m_DropPlusCardList.Get(card_id).Get(IsForQuest() ? m_MainQuest->stage_id : 0)
                            : 0;
}

int FormationEdit::CoinUpCardValue(int card_id) const {
  return IsCoinUpStage() ? m_CoinUpCardList.Get(card_id).Get(IsForQuest() ? m_MainQuest->stage_id : 0) : 0;
}

}  // namespace game
