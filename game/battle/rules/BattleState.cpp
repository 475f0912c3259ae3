/*
 * Sets up the numbers of a quest, keeps the running counters of fever, attraction, fans and finale
 * points, and turns attack and defence into damage. InitQuest has to come first, because the music
 * buffs and the damage rules read the rows it looks up. Cards have to be added before
 * AddMusicAndCampaignBuffs, which reaches only those already in the deck. What an order would earn
 * stays apart from the totals until CommitTempFever moves it over; ResetTempFever drops it
 * instead.
 */
#include "game/battle/rules/BattleState.h"

#include "game/card/data/MCardPowerup.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/player/HaveCard.h"
#include "game/player/TemporaryData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/util/Maths.h"

namespace game {

namespace {

// Defence divides the attack instead of being subtracted: 300 against a defence of 100 gives 150,
// against 0 it stays 300. Both callers pass a defence of at least 0, which keeps the divisor at 1
// or more.
float Softened(int attack, int defence) {
  return static_cast<float>(attack) / (static_cast<float>(defence) / 100 + 1);
}

}  // namespace

// --- Before the first turn ---

void BattleState::InitQuest(int quest_id, int bgm_id) {
  m_SelectQuest = quest_id;
  m_MainQuestArea = MasterData::Find(&MasterData::mMainQuestArea, quest_id);
  m_MainQuest = MasterData::Find(&MasterData::mMainQuest, m_MainQuestArea->stage_id);
  m_MainQuestBgm = MasterData::Find(&MasterData::mMainQuestBgm, bgm_id);
  m_ClearFever = m_MainQuestArea->clear_rank_B;
  m_GreatFever = m_MainQuestArea->clear_rank_S;
  m_AttractRate = m_MainQuestArea->attract_rate;
  m_GetFanMax = m_MainQuestArea->get_fan_max;
  m_FinaleRate = MasterData::Texts().finale_rate();
  m_FinaleMax = MasterData::Texts().finale_max();
}

void BattleState::AddCard(std::shared_ptr<StageCard> card) {
  // A support user's card has no HaveCard, so it gets no damage history.
  if (const std::shared_ptr<HaveCard>& own = card->m_HaveCard)
    m_Score.m_DamageHistory[own->slot_] = std::make_shared<DamageHistory>(own);
  m_Cards.push_back(std::move(card));
}

void BattleState::AddMusicAndCampaignBuffs() {
  const auto known = m_MainQuestBgm ? UserData::Get()->GetBattleBgm(m_MainQuestBgm->bgm_id) : nullptr;
  const OrderedMap<int, PowerupOne> campaigns = MasterData::Get()->GetCardPowerupCampaign(
      TemporaryData::Get()->m_DeckEditDate, m_MainQuest ? m_MainQuest->type : 0);
  for (const std::shared_ptr<StageCard>& card : m_Cards) {
    // A known track implies that m_MainQuestBgm is set, so its BuffRate can be read here.
    if (known && FitsMusic(*card))
      card->AddSatatusBuff(BuffType::Music, StatusBuff::Buff(m_MainQuestBgm->BuffRate(known->m_Exp)));
    if (const PowerupOne* powerup = campaigns.Find(card->m_Card->card_id))
      card->AddSatatusBuff(BuffType::Powerup, StatusBuff::Buff(*powerup));
  }
}

// --- The counters ---

float BattleState::m_GetFanRate() const {
  return Util::mNormalizeValue(static_cast<float>(m_GetFan), static_cast<float>(m_GetFanMax));
}

// Measured against the fan limit, the same ceiling that UpdateMobCount and RoomFor apply to
// m_MobCount.
float BattleState::m_GetAttractRate() const {
  return Util::mNormalizeValue(static_cast<float>(m_MobCount), static_cast<float>(m_GetFanMax));
}

bool BattleState::m_CanActivePhase2() const {
  return !Tutorial::SealMF() && IsCleared() && m_FinaleGauge >= m_FinaleRate;
}

int BattleState::LeaderCharaID() const {
  return m_Cards.empty() ? 0 : m_Cards.front()->m_Card->chara_id;
}

void BattleState::InitTurn() {
  m_StyleOrder.Reset();
  ResetTempFever();
}

// m_GetFever and m_Attract keep what earlier turns earned; only the share of the present order is
// dropped.
void BattleState::ResetTempFever() {
  m_AddFever = m_AttractAdd = 0;
  for (const auto& [slot, history] : m_Score.m_DamageHistory) history->Reset(m_Turn);
}

// Call this once for each order: m_StyleOrder is left as it is, so a second call would add the
// attraction of its melodies again.
void BattleState::CommitTempFever() {
  for (const StyleOrder::One& style : m_StyleOrder.m_Styles) {
    if (style.m_CommandType == CommandType::MELODY) m_AttractAdd += style.Status();
  }
  // m_TempGetFever includes m_AddFever, so this has to happen before m_AddFever is cleared below.
  m_GetFever = m_TempGetFever();
  m_Attract += m_AttractAdd;
  m_AddFever = m_AttractAdd = 0;
}

void BattleState::PastTurn() {
  for (const std::shared_ptr<StageCard>& card : m_Cards) card->PastTurn();
  ++m_Turn;
}

// Points above the maximum are lost: 190 + 30 with a maximum of 200 leaves 200. The result is
// still true when the gauge was already full.
bool BattleState::AddFinalePoints(int points) {
  if (Tutorial::SealMF()) return false;
  m_FinaleGauge = std::min(m_FinaleGauge + points, m_FinaleMax);
  return true;
}

bool BattleState::AddFans(int fans) {
  // The exchange hands back the old count, so at the limit both are equal and the result is false.
  const int before = std::exchange(m_GetFan, std::min(m_GetFan + fans, m_GetFanMax));
  return m_GetFan > before;
}

int BattleState::UpdateMobCount() const {
  // Keeps the division below from dividing by zero.
  if (m_AttractRate < 1) return 0;
  // m_Attract is a running total, so those it has already brought are subtracted: 350 at a rate of
  // 100 is worth 3, and with 2 brought before, 1 more comes if there is room.
  return std::min(m_Attract / m_AttractRate - m_AttractMobCount, m_GetFanMax - m_MobCount);
}

int BattleState::RoomFor(int audience) const {
  return std::min(audience, m_GetFanMax - (m_BossEnemy ? 1 : 0) - m_MobCount);
}

// --- The damage ---

int BattleState::Phase1Damage(const StyleOrder::One& style, const Listener& defense, float roll) const {
  const int attack =
      std::max(0, FloorToInt(PerCentMore(style.m_DamageRate()) * static_cast<float>(style.Status())));
  // From here on a fraction: a rate of 50 becomes 0.5.
  float down = 0.01f * style.m_DefDownRate();
  if (m_MainQuestArea->target_style == CommandType::RHYTHM && down > 0)
    down *= PerCentMore(MasterData::Texts().target_style_rhythm_debuff());
  // A reduction of more than 1 would turn the defence negative, so it stops at 0.
  const int defence = std::max(0, FloorToInt((1 - down) * static_cast<float>(defense.m_Def())));
  return FloorToInt(Softened(attack, defence) * style.m_Chara->DamageRate(defense.m_Type) * roll);
}

// Uses the sum of all three statuses, not the style of a command. The finale rate depends on
// whether the gauge is completely full.
int BattleState::Phase2Damage(const StageCard& offense, const Listener& defense, float roll) const {
  const MUtility& constants = MasterData::Texts();
  const float finale =
      IsFullFinale() ? constants.finale_damage_rate_200() : constants.finale_damage_rate_100();
  return FloorToInt(finale * offense.DamageRate(defense.m_Type) *
                    Softened(offense.m_Total(), defense.m_Def()) * roll);
}

}  // namespace game
