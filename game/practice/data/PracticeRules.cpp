/*
 * Holds the calculations behind the practice screen: the order of menus, the turning of drop
 * pages, the climb through levels and the picking of items that shorten a practice. The free
 * functions keep no state. In the picker, a kind's limit depends on the counts of all the others,
 * so SetItemCount runs Update after each change.
 */
#include "game/practice/data/PracticeRules.h"

#include <numbers>

#include "game/practice/data/MFreePracticeMenu.h"

namespace game {
namespace PracticeRules {

int CompareMenuGroup(const MFreePracticeMenuOne& a, const MFreePracticeMenuOne& b, bool isAscending) {
  // Orders 5 and 2 give -3, so the higher one comes first whichever way the groups run.
  if (a.Group == b.Group) return b.Order - a.Order;
  return isAscending ? a.Group - b.Group : b.Group - a.Group;
}

int CompareRequiredTime(const MFreePracticeMenuOne& a, const MFreePracticeMenuOne& b, bool isAscending) {
  if (a.RequiredTime == b.RequiredTime) return a.Group - b.Group;
  return isAscending ? a.RequiredTime - b.RequiredTime : b.RequiredTime - a.RequiredTime;
}

DropPage DropPageAt(float seconds, std::size_t drops) {
  constexpr float PERIOD = 2.5f, FADE = 0.2f;  // seconds; one fade at each end
  const int pages = PageCount(drops);
  // No drops give an invisible page, and a single page stays fully visible without fading.
  if (pages <= 1) return {0, pages == 1 ? 1.f : 0.f};
  const float phase = std::fmod(seconds, PERIOD);
  // How deep the moment lies in a fade, from 0 to FADE. At phase 0.1 or 2.4 it is 0.1, where the
  // cosine is 0 and alpha 0.5.
  const float intoFade = std::max({0.f, FADE - phase, phase - (PERIOD - FADE)});
  return {FloorToInt(seconds / PERIOD) % pages,
          (std::cos(intoFade * std::numbers::pi_v<float> / FADE) + 1) / 2};
}

Standing StepLevels(Standing from, const std::function<int(int level)>& needOf) {
  // Level 3 with 250 experience and needs of 100 and 120 ends at level 5 with 30 left, if level 5
  // needs more than that.
  for (float need; (need = static_cast<float>(needOf(from.level))) > 0 && from.exp >= need; ++from.level)
    from.exp -= need;
  return from;
}

}  // namespace PracticeRules

std::int64_t NumberPickerNodeGroup::TotalValue() const {
  std::int64_t total = 0;
  for (const NumberPickerNode& node : NodeList) total += node.Value();
  return total;
}

int NumberPickerNodeGroup::Limit(const NumberPickerNode& node) const {
  if (node.UnitValue < 1) return 0;
  // What the other kinds leave open, since this node's own share is added back.
  const std::int64_t uncovered = MaxValue() + node.Value() - TotalValue();
  // Rounds up: 100 seconds left and pieces of 30 allow 4. If the others cover everything, the
  // limit is 0.
  return std::max(0, std::min(node.HaveNum, ClampToInt((uncovered + node.UnitValue - 1) / node.UnitValue)));
}

// `node` must be one of NodeList, because the totals and Update see only those.
void NumberPickerNodeGroup::SetItemCount(NumberPickerNode& node, int count) {
  node.ItemCount = std::max(0, count);
  Update();
}

void NumberPickerNodeGroup::Update() {
  // Taking one kind back leaves more to the others, so each limit is worked out from the counts of that
  // moment.
  for (;;) {
    NumberPickerNode* largest = nullptr;
    for (NumberPickerNode& node : NodeList) {
      if (node.ItemCount > Limit(node) && (!largest || node.UnitValue > largest->UnitValue)) largest = &node;
    }
    if (!largest) return;
    // Each pass lowers one count and none rises, so the loop comes to an end.
    largest->ItemCount = Limit(*largest);
  }
}

OrderedMap<int, int> NumberPickerNodeGroup::GetUseItem() const {
  OrderedMap<int, int> items;
  for (const NumberPickerNode& node : NodeList) {
    if (node.ItemCount > 0) items[node.ItemID] += node.ItemCount;
  }
  return items;
}

}  // namespace game
