// The numbers of a skill, each with its growth a skill level. Rates are per cent. The rows of StyleFactor
// serve the commands and the style bonuses themselves.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MSkillFactorOne {
  int id = 0;
  int type = 0;  // of MSkillType
  // These four do not grow.
  float attract_rate = 0;
  float def_down_rate = 0;
  float damage_rate = 0;
  float ferver_rate = 0;
  float finale_rate = 0, finale_rate_grow = 0;
  float melody_rate = 0, melody_rate_grow = 0;
  float rhythm_rate = 0, rhythm_rate_grow = 0;
  float harmony_rate = 0, harmony_rate_grow = 0;
  float melody_fix = 0, melody_fix_grow = 0;
  float rhythm_fix = 0, rhythm_fix_grow = 0;
  float harmony_fix = 0, harmony_fix_grow = 0;
  int enemy_tag = 0;  // the listeners that the skill suits best
  float enemy_tag_rate = 0, enemy_tag_rate_grow = 0;
  float audience_fix = 0, audience_grow = 0;
  int turn_order = 0;  // 1 to 6: in which turns the additions below count, and how often
  float melody_rate_turn_add = 0, melody_rate_turn_add_grow = 0;
  float rhythm_rate_turn_add = 0, rhythm_rate_turn_add_grow = 0;
  float harmony_rate_turn_add = 0, harmony_rate_turn_add_grow = 0;

  static void Columns(ColumnList<MSkillFactorOne>& columns);

  float AttractRate(int lv) const { return attract_rate; }
  float DefDownRate(int lv) const { return def_down_rate; }
  float DamageRate(int lv) const { return damage_rate; }
  float FeverRate(int lv) const { return ferver_rate; }
  float FinaleRate(int lv) const { return Grown(finale_rate, finale_rate_grow, lv); }
  float MelodyRate(int lv) const { return Grown(melody_rate, melody_rate_grow, lv); }
  float RhythmRate(int lv) const { return Grown(rhythm_rate, rhythm_rate_grow, lv); }
  float HarmonyRate(int lv) const { return Grown(harmony_rate, harmony_rate_grow, lv); }
  float EnemyRate(int lv) const { return Grown(enemy_tag_rate, enemy_tag_rate_grow, lv); }
  int MelodyFix(int lv) const { return FloorToInt(Grown(melody_fix, melody_fix_grow, lv)); }
  int RhythmFix(int lv) const { return FloorToInt(Grown(rhythm_fix, rhythm_fix_grow, lv)); }
  int HarmonyFix(int lv) const { return FloorToInt(Grown(harmony_fix, harmony_fix_grow, lv)); }
  int Audience(int lv) const { return FloorToInt(Grown(audience_fix, audience_grow, lv)); }

  // What a turn of the battle, 1 to 3, adds to the rates.
  float MelodyRateTurnAdd(int turn, int lv) const;
  float RhythmRateTurnAdd(int turn, int lv) const;
  float HarmonyRateTurnAdd(int turn, int lv) const;
  int TurnOrderRate(int turn) const;

  float FactorMagnitude() const;  // stands for the whole row when skills are put in order

 private:
  static float Grown(float base, float grow, int lv);
};

class MSkillFactor : public KeyedTable<MSkillFactor, MSkillFactorOne, &MSkillFactorOne::id> {
 public:
  using One = MSkillFactorOne;
};

}  // namespace game
