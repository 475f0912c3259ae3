// The arithmetic of the practice screen.
#pragma once

#include <functional>
#include <vector>

#include "engine/base/OrderedMap.h"

namespace game {

struct MFreePracticeMenuOne;

namespace PracticeRules {

inline constexpr int DROPS_ON_A_PAGE = 6;
inline int PageCount(std::size_t drops) {
  return static_cast<int>((drops + DROPS_ON_A_PAGE - 1) / DROPS_ON_A_PAGE);
}

// Below 0 when the first comes first. Ties keep their own order in both directions.
int CompareMenuGroup(const MFreePracticeMenuOne& a, const MFreePracticeMenuOne& b, bool isAscending);
int CompareRequiredTime(const MFreePracticeMenuOne& a, const MFreePracticeMenuOne& b, bool isAscending);

// The possible drops turn their pages by themselves.
struct DropPage {
  int page = 0;
  float alpha = 0;
};
DropPage DropPageAt(float seconds, std::size_t drops);

// Where so much experience leads from a level. `needOf` gives 0 at the last one, which keeps the rest.
struct Standing {
  int level = 0;
  float exp = 0;
};
Standing StepLevels(Standing from, const std::function<int(int level)>& needOf);

}  // namespace PracticeRules

// The items that are picked to shorten a practice. Each kind covers what the others leave of the time, and
// its last piece may be more than needed.
class NumberPickerNodeGroup {
 public:
  struct NumberPickerNode {
    int ItemID = 0;
    int UnitValue = 0;  // seconds
    int HaveNum = 0, ItemCount = 0;

    std::int64_t Value() const { return std::int64_t{UnitValue} * ItemCount; }
  };

  explicit NumberPickerNodeGroup(std::function<int()> secondsLeft) : MaxValue(std::move(secondsLeft)) {}

  std::vector<NumberPickerNode> NodeList;

  std::int64_t TotalValue() const;
  int Limit(const NumberPickerNode& node) const;
  void SetItemCount(NumberPickerNode& node, int count);
  void Update();  // takes back what is needed no more, of the largest kind first
  engine::OrderedMap<int, int> GetUseItem() const;

 private:
  std::function<int()> MaxValue;
};

}  // namespace game
