// Experience or trust as a gauge shows it while it counts up, from one level into the next.
#pragma once

#include <algorithm>
#include <functional>
#include <utility>

#include "engine/base/Number.h"

namespace game {

class LevelCounter {
 public:
  struct Standing {
    int level = 0;
    int exp = 0;  // since that level

    auto operator<=>(const Standing&) const = default;
  };
  using NeedOf = std::function<int(int level)>;  // from a level to the next; below 1 there is no next

  LevelCounter(Standing start, int maxLevel, NeedOf needOf)
      : m_MaxLevel(maxLevel), m_NeedOf(std::move(needOf)) {
    Set(start);
  }

  void Set(Standing standing) {
    m_Level = standing.level;
    m_Base = standing.exp;
    m_Value = static_cast<float>(standing.exp);
    m_Need = m_NeedOf(m_Level);
  }

  // Moves to so much above the start, but no further than into the next level: true when it has come there,
  // and wants to be called again.
  bool CountTo(float gained) {
    m_Value = gained + static_cast<float>(m_Base);
    if (IsTop() || m_Value < static_cast<float>(m_Need)) return false;
    m_Base -= m_Need;
    m_Value = gained + static_cast<float>(m_Base);
    m_Need = m_NeedOf(++m_Level);
    return true;
  }

  int Level() const { return m_Level; }
  int MaxLevel() const { return m_MaxLevel; }
  bool IsTop() const { return m_Need < 1 || m_Level >= m_MaxLevel; }
  float Share() const { return IsTop() ? 1 : std::min(1.0f, m_Value / static_cast<float>(m_Need)); }
  int Percent() const { return IsTop() ? 0 : engine::FloorToInt(m_Value * 100 / static_cast<float>(m_Need)); }
  int Missing() const { return IsTop() ? 0 : std::max(0, m_Need - engine::FloorToInt(m_Value)); }

 private:
  int m_MaxLevel;
  NeedOf m_NeedOf;
  int m_Level = 0, m_Need = 0;
  int m_Base = 0;  // the start, seen from the present level
  float m_Value = 0;
};

}  // namespace game
