// The practice levels that a tester is editing. Several characters can be given one level when they are of
// one group: they have the same last level, and each level before it needs the same experience.
#pragma once

#include <compare>
#include <set>
#include <vector>

#include "engine/base/OrderedMap.h"

namespace game {

class PracticeSheet {
 public:
  struct Standing {
    int level = 1, exp = 0;

    auto operator<=>(const Standing&) const = default;
  };
  struct Chara {
    Standing before, after;
    std::vector<int> needs;  // of each level but the last
    int group = 0;

    int MaxLevel() const { return static_cast<int>(needs.size()) + 1; }
    int MaxExp(int level) const;
    Standing Clamped(Standing standing) const;
  };
  enum class Obstacle { NONE, MAX_LEVEL, EXP_TABLE };

  // Groups are numbered from 0 as their first members come.
  void Add(int chara_id, Standing standing, std::vector<int> needs);
  const engine::OrderedMap<int, Chara>& Charas() const { return m_Charas; }
  int GroupCount() const { return static_cast<int>(m_GroupSizes.size()); }

  // --- The selection, which is always of one group ---

  bool IsSelected(int chara_id) const { return m_Selected.contains(chara_id); }
  const Chara* AnySelected() const;  // null when nobody is
  Obstacle Toggle(int chara_id);     // changes nothing when there is one
  void SelectNone() { m_Selected.clear(); }
  void SelectGroup();  // that of the selection; without one the largest, or the first of the largest

  Standing SharedStanding() const;  // the first level when the selected ones differ
  void SetSelected(Standing standing);

  // --- What the server has to hear ---

  struct Changes {
    std::vector<int> lowered;  // who must be reset first
    engine::OrderedMap<int, int> levels, exps;
  };
  Changes GetChanges() const;

 private:
  engine::OrderedMap<int, Chara> m_Charas;
  std::vector<int> m_GroupSizes;
  std::set<int> m_Selected;
};

}  // namespace game
