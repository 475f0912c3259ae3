/*
 * Makes buffs out of skill factors, campaigns, assist cards and practice bonuses, and lets a
 * BuffHolder keep, age and combine them. A buff made here has no effect until AddSatatusBuff files
 * it under its source. PastTurn counts the buffs down and drops those that have ended, and Product
 * turns the rest into one factor.
 */
#include "game/battle/rules/StatusBuff.h"

#include "game/card/data/MCardPowerup.h"
#include "game/player/HaveAssistCard.h"
#include "game/player/HaveCard.h"
#include "game/player/SupportUser.h"

namespace game {

namespace {

// Rates stay 0. The 99 turns are an ordinary count that PastTurn lowers like any other.
StatusBuff Flat(int melody, int rhythm, int harmony) {
  return {.m_Turn = StatusBuff::WHOLE_BATTLE,
          .m_MelodyFix = melody,
          .m_RhythmFix = rhythm,
          .m_HarmonyFix = harmony};
}

// Relies on the types running from 1 to 8 without a gap. A type added after PracticeBonus needs
// this bound and the size of m_StatusBuff moved along with it.
bool IsBuffType(int type) {
  return type >= BuffType::Passive && type <= BuffType::PracticeBonus;
}

}  // namespace

StatusBuff StatusBuff::Passive(const Factor& factor, int skillLv, int turns) {
  if (!factor) return {};
  StatusBuff buff = Flat(factor->MelodyFix(skillLv), factor->RhythmFix(skillLv), factor->HarmonyFix(skillLv));
  // Replaces the whole-battle length that Flat has set.
  buff.m_Turn = turns;
  buff.m_MelodyRate = factor->MelodyRate(skillLv);
  buff.m_RhythmRate = factor->RhythmRate(skillLv);
  buff.m_HarmonyRate = factor->HarmonyRate(skillLv);
  buff.m_AttractRate = factor->AttractRate(skillLv);
  buff.m_FeverRate = factor->FeverRate(skillLv);
  buff.m_DamageRate = factor->DamageRate(skillLv);
  // Without a tag both fields stay 0, so the buff gives no bonus against particular listeners.
  if (factor->enemy_tag > 0) {
    buff.m_CrtType = factor->enemy_tag;
    buff.m_CrtTypeValue = factor->EnemyRate(skillLv);
  }
  return buff;
}

StatusBuff StatusBuff::Buff(const Factor& factor, int skillLv, int turns, int battleTurn) {
  if (!factor) return {};
  // Starts from the passive values and adds the share that depends on the battle turn. That share
  // is fixed when the buff is made and does not change while it lasts.
  StatusBuff buff = Passive(factor, skillLv, turns);
  buff.m_MelodyRate += factor->MelodyRateTurnAdd(battleTurn, skillLv);
  buff.m_RhythmRate += factor->RhythmRateTurnAdd(battleTurn, skillLv);
  buff.m_HarmonyRate += factor->HarmonyRateTurnAdd(battleTurn, skillLv);
  return buff;
}

StatusBuff StatusBuff::Debuff(const Factor& factor, int skillLv, int turns) {
  if (!factor) return {};
  return {.m_Turn = turns, .m_DefDownRate = factor->DefDownRate(skillLv)};
}

StatusBuff StatusBuff::Buff(float rate) {
  // Naming PowerupOne picks the overload below, with the same rate for all three statuses.
  return Buff(PowerupOne{rate, rate, rate});
}

StatusBuff StatusBuff::Buff(const PowerupOne& powerup) {
  return {.m_Turn = WHOLE_BATTLE,
          .m_MelodyRate = powerup.melody_rate,
          .m_RhythmRate = powerup.rhythm_rate,
          .m_HarmonyRate = powerup.harmony_rate};
}

StatusBuff StatusBuff::Buff(const HaveAssistCard& assist, int chara_id) {
  return Flat(assist.GetMelodyWithBonusCheck(assist.Level, chara_id),
              assist.GetRhythmWithBonusCheck(assist.Level, chara_id),
              assist.GetHarmonyWithBonusCheck(assist.Level, chara_id));
}

StatusBuff StatusBuff::Buff(const SupportUser& support) {
  return Flat(support.GetAssistMelodyWithBonusCheck(), support.GetAssistRhythmWithBonusCheck(),
              support.GetAssistHarmonyWithBonusCheck());
}

StatusBuff StatusBuff::PracticeBonus(const HaveCard& card) {
  return Flat(card.MelodyPracticeBonus(), card.RhythmPracticeBonus(), card.HarmonyPracticeBonus());
}

StatusBuff StatusBuff::PracticeBonus(const SupportUser& support) {
  return Flat(support.m_MelodyPracticeBonus(), support.m_RhythmPracticeBonus(),
              support.m_HarmonyPracticeBonus());
}

void BuffHolder::AddSatatusBuff(int type, const StatusBuff& buff) {
  // Types count from 1, the array from 0.
  if (IsBuffType(type)) m_StatusBuff[type - 1].push_back(buff);
}

// Empties one source and leaves the others alone, so a source can be filled anew without doubling.
void BuffHolder::ResetSatatusBuff(int type) {
  if (IsBuffType(type)) m_StatusBuff[type - 1].clear();
}

void BuffHolder::PastTurn() {
  for (std::vector<StatusBuff>& source : m_StatusBuff) {
    for (StatusBuff& buff : source) buff.PastTurn();
    // Runs after the countdown, so a buff with 1 turn left ends here, and so does an empty one
    // that started at 0.
    std::erase_if(source, [](const StatusBuff& buff) { return buff.m_Turn < 1; });
  }
}

float BuffHolder::Product(float StatusBuff::* rate) const {
  float factor = 1;
  // A source without buffs sums to 0 and gives a factor of 1. Two active buffs of 50 and a music
  // buff of 50 give 2 × 1.5 = 3.
  for (const std::vector<StatusBuff>& source : m_StatusBuff) factor *= PerCentMore(SumOf(source, rate));
  return factor;
}

}  // namespace game
