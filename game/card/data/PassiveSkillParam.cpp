/*
 * Adds up what passive skills give at their levels, one by one or as whole sums. A skill enters
 * the list and the six totals together or not at all, so the two stay in step.
 */
#include "game/card/data/PassiveSkillParam.h"

namespace game {

void PassiveSkillParam::AddPassiveStatus(const Row<MPassiveSkill::One>& skill, int skill_lv) {
  if (!skill || !skill->factor) return;
  // The level is fixed here: a later change needs Reset and a new sum.
  m_SkillList.push_back({skill, skill_lv});
  const MSkillFactor::One& factor = *skill->factor;
  MelodyRate += factor.MelodyRate(skill_lv);
  RhythmRate += factor.RhythmRate(skill_lv);
  HarmonyRate += factor.HarmonyRate(skill_lv);
  MelodyFix += factor.MelodyFix(skill_lv);
  RhythmFix += factor.RhythmFix(skill_lv);
  HarmonyFix += factor.HarmonyFix(skill_lv);
}

PassiveSkillParam PassiveSkillParam::operator+(const PassiveSkillParam& other) const {
  PassiveSkillParam sum = *this;
  // Nothing is merged: a skill in both operands is listed and counted twice.
  sum.m_SkillList.insert(sum.m_SkillList.end(), other.m_SkillList.begin(), other.m_SkillList.end());
  sum.MelodyRate += other.MelodyRate;
  sum.RhythmRate += other.RhythmRate;
  sum.HarmonyRate += other.HarmonyRate;
  sum.MelodyFix += other.MelodyFix;
  sum.RhythmFix += other.RhythmFix;
  sum.HarmonyFix += other.HarmonyFix;
  return sum;
}

}  // namespace game
