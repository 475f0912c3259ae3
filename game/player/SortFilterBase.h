// How a list of cards is sorted and narrowed. A category without chosen values, or without a set at all, lets
// every card through; of several chosen values a card needs one.
//
// A screen changes a copy of the player's own choice, never that itself.
#pragma once

#include <algorithm>
#include <set>
#include <vector>

#include "engine/base/Callable.h"
#include "engine/base/OrderedMap.h"

namespace game {

// What a card brings for an event or a campaign, by the card's id; 0 for nothing.
using CardBonus = engine::Callable<int(int card_id)>;

template <class Sort, class Filter>
class SortFilterBase {
 public:
  using SortType = Sort;
  using FilterType = Filter;
  using Values = std::set<int>;

  SortType sortState_ = SortType::RARITY;
  engine::OrderedMap<FilterType, Values> filterState_;
  std::set<FilterType> ignoreFilterType_;  // these let every card through for now

  void Set(const SortFilterBase& other) { *this = other; }
  void Reset() {  // the ignored ones stay
    sortState_ = SortType::RARITY;
    filterState_.ForEach([](FilterType, Values& values) { values.clear(); });
  }
  // Whether both show the same; what is ignored does not count.
  bool Compare(const SortFilterBase& other) const {
    return sortState_ == other.sortState_ && filterState_.Count() == other.filterState_.Count() &&
           std::ranges::all_of(filterState_, [&](const auto& category) {
             const Values* values = other.filterState_.Find(category.first);
             return values && *values == category.second;
           });
  }

  void SetSortType(SortType type) { sortState_ = type; }
  void SetFlag(FilterType type, Values values) { filterState_.Set(type, std::move(values)); }
  void AddIgnoreFilterType(FilterType type) { ignoreFilterType_.insert(type); }
  void RemoveIgnoreFilterType(FilterType type) { ignoreFilterType_.erase(type); }

 protected:
  SortFilterBase(std::initializer_list<FilterType> categories) {
    for (const FilterType type : categories) filterState_.Set(type, {});
  }

  // `values` gives what a card has in the category. It is only asked when something is chosen there.
  template <class ValuesOf>
  bool Matches(FilterType type, ValuesOf values) const {
    const Values* chosen = filterState_.Find(type);
    if (!chosen || chosen->empty() || ignoreFilterType_.contains(type)) return true;
    return std::ranges::any_of(values(), [&](int value) { return chosen->contains(value); });
  }
};

}  // namespace game
