/*
 * Turns taps into a new order of schools: numbers stay beside the list until SortMemberIndex
 * applies them to a copy, while swaps change the list at once.
 */
#include "game/character/data/SchoolOrder.h"

#include <algorithm>
#include <utility>

namespace game {

void SchoolOrder::InitSwapMode() {
  m_SwapFrom = NOBODY;
  m_Numbers.assign(MemberSchoolList.size(), 0);
}

void SchoolOrder::ToggleSwapMode() {
  m_IsSwapMode = !m_IsSwapMode;
  InitSwapMode();
}

void SchoolOrder::Reset(Records records) {
  MemberSchoolList = std::move(records);
  InitSwapMode();
}

void SchoolOrder::Tap(int place) {
  if (m_IsSwapMode) {
    // A second tap on the same place swaps it with itself, which just ends the choice.
    if (m_SwapFrom != NOBODY) std::swap(MemberSchoolList[m_SwapFrom], MemberSchoolList[place]);
    m_SwapFrom = m_SwapFrom == NOBODY ? place : NOBODY;
  } else if (const int taken = std::exchange(m_Numbers[place], 0); taken > 0) {
    // Closes the gap: taking 2 away from 1, 2, 3 leaves 1 and 2.
    for (int& number : m_Numbers) number -= number > taken;
  } else {
    m_Numbers[place] = std::ranges::max(m_Numbers) + 1;
  }
}

SchoolOrder::Records SchoolOrder::SortMemberIndex(const std::vector<int>& tableOrder) const {
  Records records = MemberSchoolList;
  if (m_IsSwapMode || records.empty()) return records;
  for (std::size_t place = 0; place < records.size(); ++place) records[place].Index = m_Numbers[place];
  // With two schools numbered, the first unnumbered one in tableOrder gets 3.
  int last = std::ranges::max(m_Numbers);
  for (const int school : tableOrder) {
    const auto record = std::ranges::find(records, school, &MemberSchoolRecord::ID);
    if (record != records.end() && record->Index == 0) record->Index = ++last;
  }
  std::ranges::stable_sort(records, {}, &MemberSchoolRecord::Index);
  return records;
}

}  // namespace game
