/*
 * Keeps practice levels before and after editing and lets several characters be edited as one. Add
 * sorts characters into groups by equal experience tables, Toggle and SelectGroup keep the
 * selection inside one group, and SetSelected gives all of it the same standing. GetChanges then
 * compares after with before.
 */
#include "game/debug/editors/data/PracticeSheet.h"

namespace game {

// With needs {100, 200} the last level is 3: level 2 holds up to 199, while level 3 or a level out
// of range gives 0. It is not negative, as Clamped needs an upper bound of at least 0.
int PracticeSheet::Chara::MaxExp(int level) const {
  return level >= 1 && level < MaxLevel() ? std::max(0, needs[level - 1] - 1) : 0;
}

PracticeSheet::Standing PracticeSheet::Chara::Clamped(Standing standing) const {
  // The level is clamped first, since the bound for the experience depends on it.
  const int level = std::clamp(standing.level, 1, MaxLevel());
  return {level, std::clamp(standing.exp, 0, MaxExp(level))};
}

void PracticeSheet::Add(int chara_id, Standing standing, std::vector<int> needs) {
  const auto like =
      std::ranges::find_if(m_Charas, [&](const auto& one) { return one.second.needs == needs; });
  const int group = like == m_Charas.end() ? GroupCount() : like->second.group;
  if (group == GroupCount()) m_GroupSizes.push_back(0);
  ++m_GroupSizes[group];
  m_Charas.Set(chara_id, {standing, standing, std::move(needs), group});
}

const PracticeSheet::Chara* PracticeSheet::AnySelected() const {
  return m_Selected.empty() ? nullptr : m_Charas.Find(*m_Selected.begin());
}

PracticeSheet::Obstacle PracticeSheet::Toggle(int chara_id) {
  const Chara* chara = m_Charas.Find(chara_id);
  if (!chara || m_Selected.erase(chara_id) > 0) return Obstacle::NONE;
  if (const Chara* other = AnySelected(); other && other->group != chara->group)
    return other->MaxLevel() != chara->MaxLevel() ? Obstacle::MAX_LEVEL : Obstacle::EXP_TABLE;
  m_Selected.insert(chara_id);
  return Obstacle::NONE;
}

void PracticeSheet::SelectGroup() {
  const Chara* selected = AnySelected();
  const auto group =
      selected ? selected->group : std::ranges::max_element(m_GroupSizes) - m_GroupSizes.begin();
  for (const auto& [id, chara] : m_Charas) {
    if (chara.group == group) m_Selected.insert(id);
  }
}

PracticeSheet::Standing PracticeSheet::SharedStanding() const {
  const Chara* first = AnySelected();
  const auto agrees = [&](int id) { return m_Charas.Find(id)->after == first->after; };
  // Testing first keeps agrees from reading a null pointer when nothing is selected.
  return first && std::ranges::all_of(m_Selected, agrees) ? first->after : Standing();
}

// Writes the standing as given. One that went through Clamped of any selected character fits them
// all, as their tables are equal.
void PracticeSheet::SetSelected(Standing standing) {
  for (const int id : m_Selected) m_Charas[id].after = standing;
}

PracticeSheet::Changes PracticeSheet::GetChanges() const {
  Changes changes;
  for (const auto& [id, chara] : m_Charas) {
    if (chara.after == chara.before) continue;
    // Level counts before experience: going from level 4 with 900 to level 5 with 0 is no
    // lowering, from 5 with 10 to 5 with 3 is.
    if (chara.after < chara.before) changes.lowered.push_back(id);
    changes.levels.Set(id, chara.after.level);
    changes.exps.Set(id, chara.after.exp);
  }
  return changes;
}

}  // namespace game
