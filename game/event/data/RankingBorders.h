// The places at which the rewards of a ranking change, and the one that the player looks at.
#pragma once

#include <algorithm>
#include <vector>

namespace game {

class RankingBorders {
 public:
  RankingBorders() = default;
  // `current` is remembered from any event, so it may lie beyond these.
  RankingBorders(std::vector<int> places, int current)
      : m_Places(std::move(places)), m_Current(Within(current)) {}

  bool IsEmpty() const { return m_Places.empty(); }
  int Current() const { return m_Current; }
  bool HasPrevious() const { return m_Current > 0; }
  bool HasNext() const { return Within(m_Current + 1) > m_Current; }
  int Place(int step = 0) const { return IsEmpty() ? 1 : m_Places[Within(m_Current + step)]; }
  void Move(int step) { m_Current = Within(m_Current + step); }

 private:
  int Within(int index) const { return std::max(0, std::min(index, static_cast<int>(m_Places.size()) - 1)); }

  std::vector<int> m_Places;
  int m_Current = 0;
};

}  // namespace game
