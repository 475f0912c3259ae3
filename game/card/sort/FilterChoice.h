// The buttons of one filter category, and which of them are ticked. Nothing ticked means "all", and so does
// everything ticked: a full set is emptied at once.
#pragma once

#include <set>
#include <string>
#include <vector>

namespace game {

struct FilterValue {
  int value = 0;
  std::string text;
  std::string picture;  // instead of the text
};

struct FilterCategory {
  std::string label;
  std::vector<FilterValue> values;  // without "all"
  bool isLarge = false;             // two buttons to a line instead of four
};

class FilterChoice {
 public:
  static constexpr int ALL = 0;

  FilterChoice(std::size_t valueCount, std::set<int> ticked)
      : m_ValueCount(valueCount), m_EnabledFlagSet(std::move(ticked)) {
    EmptyWhenFull();
  }

  void SwitchFlag(int flag) {
    if (flag == ALL) return m_EnabledFlagSet.clear();
    if (m_EnabledFlagSet.erase(flag) == 0) m_EnabledFlagSet.insert(flag);
    EmptyWhenFull();
  }
  bool IsOn(int flag) const {
    return flag == ALL ? m_EnabledFlagSet.empty() : m_EnabledFlagSet.contains(flag);
  }
  const std::set<int>& GetEnabledFlags() const { return m_EnabledFlagSet; }

 private:
  void EmptyWhenFull() {
    if (m_EnabledFlagSet.size() == m_ValueCount) m_EnabledFlagSet.clear();
  }

  std::size_t m_ValueCount;
  std::set<int> m_EnabledFlagSet;
};

}  // namespace game
