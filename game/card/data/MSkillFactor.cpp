/*
 * Reads the rows of skill numbers and works out their values for a skill level and a turn. Grown
 * holds the one rule of growth, which the getters in the header share. The turn additions multiply
 * its result by TurnOrderRate.
 */
#include "game/card/data/MSkillFactor.h"

namespace game {

void MSkillFactorOne::Columns(ColumnList<MSkillFactorOne>& columns) {
  using One = MSkillFactorOne;
  columns("id", &One::id)("type", &One::type);
  // Whole numbers in the tables: a fraction counts as a slip and reads 0.
  const auto whole = [](float& value, std::string_view text) {
    value = static_cast<float>(Util::ParseInt(text));
  };
  columns.Add("attract_rate", &One::attract_rate, whole).Add("def_down_rate", &One::def_down_rate, whole);
  columns.Add("damage_rate", &One::damage_rate, whole).Add("ferver_rate", &One::ferver_rate, whole);
  columns("finale_rate", &One::finale_rate)("finale_rate_grow", &One::finale_rate_grow);
  columns("melody_rate", &One::melody_rate)("melody_rate_grow", &One::melody_rate_grow);
  columns("rhythm_rate", &One::rhythm_rate)("rhythm_rate_grow", &One::rhythm_rate_grow);
  columns("harmony_rate", &One::harmony_rate)("harmony_rate_grow", &One::harmony_rate_grow);
  columns("melody_fix", &One::melody_fix)("melody_fix_grow", &One::melody_fix_grow);
  columns("rhythm_fix", &One::rhythm_fix)("rhythm_fix_grow", &One::rhythm_fix_grow);
  columns("harmony_fix", &One::harmony_fix)("harmony_fix_grow", &One::harmony_fix_grow);
  columns("enemy_tag", &One::enemy_tag);
  columns("enemy_tag_rate", &One::enemy_tag_rate)("enemy_tag_rate_grow", &One::enemy_tag_rate_grow);
  columns("audience_fix", &One::audience_fix)("audience_grow", &One::audience_grow);
  columns("turn_order", &One::turn_order);
  columns("melody_rate_turn_add", &One::melody_rate_turn_add);
  columns("melody_rate_turn_add_grow", &One::melody_rate_turn_add_grow);
  columns("rhythm_rate_turn_add", &One::rhythm_rate_turn_add);
  columns("rhythm_rate_turn_add_grow", &One::rhythm_rate_turn_add_grow);
  columns("harmony_rate_turn_add", &One::harmony_rate_turn_add);
  columns("harmony_rate_turn_add_grow", &One::harmony_rate_turn_add_grow);
}

// Level 1 has the bare base, and lower levels count as 1: base 10 with growth 2 gives 18 at level
// 5.
float MSkillFactorOne::Grown(float base, float grow, int lv) {
  return base + grow * static_cast<float>(std::max(lv, 1) - 1);
}

int MSkillFactorOne::TurnOrderRate(int turn) const {
  // The row is turn_order and the column the turn, both counted from 1; the entry says how many
  // times the addition counts. Order 4 adds once in turn 1, twice in turn 2 and not at all in turn
  // 3.
  static constexpr int ORDERS[6][3] = {{0, 1, 2}, {0, 2, 1}, {1, 0, 2}, {1, 2, 0}, {2, 0, 1}, {2, 1, 0}};
  // Keeps both indexes inside the array. A row without a turn_order has 0 and so gets no
  // additions.
  if (turn_order < 1 || turn_order > 6 || turn < 1 || turn > 3) return 0;
  return ORDERS[turn_order - 1][turn - 1];
}

// With an addition of 5 that grows by 1, level 3 has 7; under order 2 that counts twice in turn 2,
// which makes 14.
float MSkillFactorOne::MelodyRateTurnAdd(int turn, int lv) const {
  return Grown(melody_rate_turn_add, melody_rate_turn_add_grow, lv) * static_cast<float>(TurnOrderRate(turn));
}

// The three parameters share one turn_order, so their additions fall in the same turns.
float MSkillFactorOne::RhythmRateTurnAdd(int turn, int lv) const {
  return Grown(rhythm_rate_turn_add, rhythm_rate_turn_add_grow, lv) * static_cast<float>(TurnOrderRate(turn));
}

float MSkillFactorOne::HarmonyRateTurnAdd(int turn, int lv) const {
  return Grown(harmony_rate_turn_add, harmony_rate_turn_add_grow, lv) *
         static_cast<float>(TurnOrderRate(turn));
}

// Takes the first value above 0 and not the largest: damage_rate 20 with melody_rate 50 gives 20.
// The sequence of the list is thus part of the result, and moving an entry can change how skills
// are sorted. Growth is left out.
float MSkillFactorOne::FactorMagnitude() const {
  for (const float value :
       {attract_rate, def_down_rate, damage_rate, ferver_rate, finale_rate, melody_rate, rhythm_rate,
        harmony_rate, melody_fix, rhythm_fix, harmony_fix, enemy_tag_rate, audience_fix, melody_rate_turn_add,
        rhythm_rate_turn_add, harmony_rate_turn_add}) {
    if (value > 0) return value;
  }
  return 0;
}

}  // namespace game
