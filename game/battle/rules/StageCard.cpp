/*
 * Builds a performing card from a bare row, an owned card or a support user's card, and works out
 * its statuses, fever and damage rates. The two fuller constructors delegate to the bare one, then
 * fill in the base statuses and file the assist and practice buffs. The readers combine the base
 * values with the buffs held at that moment, so nothing has to be refreshed when a buff is added
 * or ends.
 */
#include "game/battle/rules/StageCard.h"

#include "game/battle/data/MEnemyType.h"
#include "game/master/MasterData.h"
#include "game/master/data/MChara.h"
#include "game/player/HaveAssistCard.h"
#include "game/player/HaveCard.h"
#include "game/player/SupportUser.h"
#include "game/player/Tutorial.h"

namespace game {

// The later members read m_Card because the parameter has been moved from, so m_Card has to stay
// declared before them.
StageCard::StageCard(int index, int deckIndex, Row<MCard::One> card)
    : m_Index(index),
      m_DeckIndex(deckIndex),
      m_Card(std::move(card)),
      m_Rarity(m_Card->rarity),
      m_Attr(m_Card->attr),
      m_Instruments(m_Card->instruments) {
  // Without a row for the character, m_School stays 0.
  if (const auto chara = MasterData::Find(&MasterData::mChara, m_Card->chara_id)) m_School = chara->school_id;
}

StageCard::StageCard(int index, int deckIndex, std::shared_ptr<HaveCard> card,
                     const std::shared_ptr<HaveAssistCard>& assist)
    : StageCard(index, deckIndex, card->master) {
  // The delegated constructor has already read the master row. After this move the parameter is
  // empty, so the lines below go through m_HaveCard.
  m_HaveCard = std::move(card);
  m_ImageNo = m_HaveCard->imageNo;
  m_BaseMelody = m_HaveCard->MelodyBase();
  m_BaseRhythm = m_HaveCard->RhythmBase();
  m_BaseHarmony = m_HaveCard->HarmonyBase();
  if (assist) AddSatatusBuff(BuffType::AssistStatus, StatusBuff::Buff(*assist, m_Card->chara_id));
  // The practice bonus is left out for as long as the tutorial keeps free practice closed.
  if (!Tutorial::SealFreePractice())
    AddSatatusBuff(BuffType::PracticeBonus, StatusBuff::PracticeBonus(*m_HaveCard));
}

StageCard::StageCard(int index, int deckIndex, std::shared_ptr<SupportUser> support)
    : StageCard(index, deckIndex, support->m_CardOne) {
  m_SupportUser = std::move(support);
  m_ImageNo = m_SupportUser->m_ImageNo;
  m_BaseMelody = m_SupportUser->m_MelodyBase;
  m_BaseRhythm = m_SupportUser->m_RhythmBase;
  m_BaseHarmony = m_SupportUser->m_HarmonyBase;
  if (m_SupportUser->m_AssistCardOne)
    AddSatatusBuff(BuffType::AssistStatus, StatusBuff::Buff(*m_SupportUser));
  if (!Tutorial::SealFreePractice())
    AddSatatusBuff(BuffType::PracticeBonus, StatusBuff::PracticeBonus(*m_SupportUser));
}

int StageCard::Buffed(int base, float StatusBuff::* rate, int StatusBuff::* fix) const {
  // Fixed amounts are added after the rates, so they are not multiplied: a base of 200 with 50 per
  // cent and a fixed 30 gives 330.
  return std::max(1, FloorToInt(Product(rate) * static_cast<float>(base) + static_cast<float>(Sum(fix))));
}

int StageCard::m_Melody() const {
  return Buffed(m_BaseMelody, &StatusBuff::m_MelodyRate, &StatusBuff::m_MelodyFix);
}

int StageCard::m_Rhythm() const {
  return Buffed(m_BaseRhythm, &StatusBuff::m_RhythmRate, &StatusBuff::m_RhythmFix);
}

int StageCard::m_Harmony() const {
  return Buffed(m_BaseHarmony, &StatusBuff::m_HarmonyRate, &StatusBuff::m_HarmonyFix);
}

int StageCard::Status(int commandType) const {
  switch (commandType) {
    case CommandType::MELODY:
      return m_Melody();
    case CommandType::RHYTHM:
      return m_Rhythm();
    case CommandType::HARMONY:
      return m_Harmony();
    default:
      return 0;
  }
}

int StageCard::FeverRate(int baseParam, float styleBuff) const {
  // The style's bonus multiplies with the card's own buffs: 200 with a style bonus of 50 and a
  // fever buff of 100 gives 1.5 × 2 × 200 = 600.
  return FloorToInt(PerCentMore(styleBuff) * Product(&StatusBuff::m_FeverRate) *
                    static_cast<float>(baseParam));
}

float StageCard::DamageRate(int enemyType) const {
  // Against a listener without a type, even the general damage buffs do not count.
  if (enemyType < 1) return 1;
  const Row<MEnemyType::One> tags = MasterData::Find(&MasterData::mEnemyType, enemyType);
  float result = 1;
  // Rates within one source add up before the sources multiply: 20 and 30 from one and 100 from
  // another give 1.5 × 2 = 3.
  for (const std::vector<StatusBuff>& source : m_StatusBuff) {
    float rate = 0;
    for (const StatusBuff& buff : source) {
      rate += buff.m_DamageRate;
      // If the type has no row, just the bonus against tags is lost.
      if (tags && tags->IsType(buff.m_CrtType)) rate += buff.m_CrtTypeValue;
    }
    // A source that sums to 0 or less is skipped, which keeps the result from falling below 1.
    if (rate > 0) result *= PerCentMore(rate);
  }
  return result;
}

int StageCard::EquipSkill() const {
  return m_HaveCard ? m_HaveCard->m_EquipSkill : 0;
}

int StageCard::ActiveSkillLv() const {
  // The owned card decides first, then the support user; a card built from its row alone counts as
  // level 1.
  return m_HaveCard ? m_HaveCard->m_ActiveSkillLv : m_SupportUser ? m_SupportUser->m_ActiveSkillLv : 1;
}

int StageCard::PassiveSkillLv() const {
  return m_HaveCard ? m_HaveCard->m_PassiveSkillLv : m_SupportUser ? m_SupportUser->m_PassiveSkillLv : 1;
}

int StageCard::ConcertSkillLv() const {
  return m_HaveCard ? m_HaveCard->m_ConcertSkillLv : m_SupportUser ? m_SupportUser->m_ConcertSkillLv : 1;
}

}  // namespace game
