/*
 * Computes what an own card or a guest is worth under the conditions of a deck. Both forms of
 * ValuesOf start from the values with passive skills, send them through Raised for the
 * percentages, and then add assist and practice values as plain amounts. They return the start and
 * the difference apart, so that a screen can show both. SetMusic has to run first if the music is
 * to count, and the campaign powerups must already be in the table. SpecialAttackOf stands apart
 * from this and only picks a bonus rate for a guest.
 */
#include "game/deck/DeckValues.h"

#include "game/event/data/MEventBonusCard.h"
#include "game/player/HaveAssistCard.h"
#include "game/player/HaveCard.h"
#include "game/player/SupportUser.h"
#include "game/player/Tables.h"
#include "game/player/TemporaryData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/quest/data/MCampaign.h"
#include "game/quest/data/MCampaignBonusCard.h"

namespace game {
namespace {

// Rounds down: 12.5 per cent of 90 is 11.25 and gives 11.
int PerCent(float rate, int value) {
  return FloorToInt(rate * static_cast<float>(value) / 100);
}

// A template, because own cards and guests share no base class here, only the names of these three
// getters.
CardValues BaseOf(const auto& member, const PassiveSkillParam& passive) {
  return {member.GetPassiveCalcMelody(passive), member.GetPassiveCalcRhythm(passive),
          member.GetPassiveCalcHarmony(passive)};
}

}  // namespace

// Sets both fields in either case, so a missing piece also clears what an earlier one left. The
// experience is read for m_SelectQuestBgm, so that has to be chosen before the call.
void DeckConditions::SetMusic(const Row<MMainQuestBgm::One>& piece) {
  attr = piece ? piece->attr : 0;
  boost = piece
              ? piece->BuffRate(UserData::Get()->GetBattleBgm(TemporaryData::Get()->m_SelectQuestBgm)->m_Exp)
              : 0;
}

CardValues DeckConditions::CardPowerupByCampaign(int card_id, CardValues values) const {
  const PowerupOne rates = powerups.Get(card_id);
  return values + CardValues{PerCent(rates.melody_rate, values.melody),
                             PerCent(rates.rhythm_rate, values.rhythm),
                             PerCent(rates.harmony_rate, values.harmony)};
}

// The music works on the value that the campaign has already raised and cut. With 10 per cent from
// the campaign and a boost of 15, 109 becomes 119 and then 136; a single cut at the end would give
// 137.
CardValues DeckConditions::Raised(int card_id, int card_attr, CardValues values) const {
  values = CardPowerupByCampaign(card_id, values);
  // Testing for 0 first keeps a card whose own attribute is 0 from matching when there is no
  // music.
  if (attr == 0 || card_attr != attr) return values;
  const float rate = boost + 100;
  return {PerCent(rate, values.melody), PerCent(rate, values.rhythm), PerCent(rate, values.harmony)};
}

SlotValues DeckConditions::ValuesOf(const HaveCard& card, const PassiveSkillParam& passive,
                                    const HaveAssistCard* assist) const {
  const CardValues base = BaseOf(card, passive);
  CardValues values = Raised(card.card_id, card.master->attr, base);
  // Added after the percentages, so neither campaign nor music raises it. The amount also depends
  // on the character who holds the assist card.
  if (assist) {
    const int level = assist->Level, chara = card.chara_id();
    values = values + CardValues{assist->GetMelodyWithBonusCheck(level, chara),
                                 assist->GetRhythmWithBonusCheck(level, chara),
                                 assist->GetHarmonyWithBonusCheck(level, chara)};
  }
  if (!Tutorial::SealFreePractice())
    values = values +
             CardValues{card.MelodyPracticeBonus(), card.RhythmPracticeBonus(), card.HarmonyPracticeBonus()};
  // The base and the plus together give the final value: 1000 raised to 1320 is returned as 1000
  // and 320.
  return {base, values - base};
}

SlotValues DeckConditions::ValuesOf(const SupportUser& guest, const PassiveSkillParam& passive) const {
  const CardValues base = BaseOf(guest, passive);
  // The guest brings its assist values along, so no assist card is passed in.
  CardValues values = Raised(guest.m_CardID, guest.m_CardOne->attr, base) + AssistValues(guest);
  if (!Tutorial::SealFreePractice()) values = values + PracticeValues(guest);
  return {base, values - base};
}

CardValues AssistValues(const SupportUser& guest) {
  return {guest.GetAssistMelodyWithBonusCheck(), guest.GetAssistRhythmWithBonusCheck(),
          guest.GetAssistHarmonyWithBonusCheck()};
}

CardValues PracticeValues(const SupportUser& guest) {
  return {guest.m_MelodyPracticeBonus(), guest.m_RhythmPracticeBonus(), guest.m_HarmonyPracticeBonus()};
}

int SpecialAttackOf(const SupportUser& guest, const MMainQuestOne& stage) {
  const MasterData& tables = *MasterData::Get();
  const int bonus =
      OrEmpty(tables.mEventBonusCard).GetCardBonusValue(stage.event_id, guest.m_CardID, guest.m_LimitOver);
  // The two bonuses are not added up. An event bonus of 20 hides a campaign bonus of 30, and the
  // campaign counts only when the event gives 0.
  if (bonus != 0 || Tutorial::SealCampaignBonus()) return bonus;
  return OrEmpty(tables.mCampaignBonusCard)
      .GetCardBonusValue(stage.campaign_id, guest.m_CardID, guest.m_LimitOver, OrEmpty(tables.mCampaign));
}

}  // namespace game
