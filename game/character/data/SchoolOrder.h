// The order of the schools in the member list while the player changes it: by numbering them one after the
// other, or by swapping two at a time.
#pragma once

#include <algorithm>
#include <vector>

namespace game {

struct MemberSchoolRecord {
  int ID = 0;  // of the school
  int Index = 0;
  bool operator==(const MemberSchoolRecord&) const = default;
};

class SchoolOrder {
 public:
  using Records = std::vector<MemberSchoolRecord>;
  static constexpr int NOBODY = -1;

  explicit SchoolOrder(Records records) : MemberSchoolList(std::move(records)) { InitSwapMode(); }

  Records MemberSchoolList;

  bool IsSwapMode() const { return m_IsSwapMode; }
  void ToggleSwapMode();
  void Tap(int place);
  void Reset(Records records);
  int NumberAt(int place) const { return m_IsSwapMode ? 0 : m_Numbers[place]; }  // 0 for none
  bool HasNumbers() const {
    return std::ranges::any_of(m_Numbers, [](int number) { return number > 0; });
  }
  int SwapFrom() const { return m_SwapFrom; }

  // The order to keep. Schools without a number follow as they stand in `tableOrder`.
  Records SortMemberIndex(const std::vector<int>& tableOrder) const;

 private:
  void InitSwapMode();

  bool m_IsSwapMode = false;
  int m_SwapFrom = NOBODY;
  std::vector<int> m_Numbers;  // by place
};

}  // namespace game
