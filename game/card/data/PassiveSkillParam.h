// A sum of passive skills. Cards, assist cards and decks each keep theirs and add them up; whoever builds a
// sum decides which skills belong to it, and whoever reads it whether they apply.
#pragma once

#include "game/card/data/MPassiveSkill.h"

namespace game {

struct PassiveSkillLvPair {
  Row<MPassiveSkill::One> m_SkillOne;
  int m_SkillLv = 0;
};

class PassiveSkillParam {
 public:
  std::vector<PassiveSkillLvPair> m_SkillList;            // as they were added
  float MelodyRate = 0, RhythmRate = 0, HarmonyRate = 0;  // per cent
  int MelodyFix = 0, RhythmFix = 0, HarmonyFix = 0;

  void Reset() { *this = {}; }
  // A missing skill, or one without factors, adds nothing.
  void AddPassiveStatus(const Row<MPassiveSkill::One>& skill, int skill_lv);

  PassiveSkillParam operator+(const PassiveSkillParam& other) const;
};

}  // namespace game
