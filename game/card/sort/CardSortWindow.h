// Chooses how a list of cards is sorted and narrowed. It works on a copy; the caller keeps and saves the
// result.
//
//   const Ref<CardSortWindow> window = CreateSubScene<CardSortWindow>();
//   co_await window->EditPlayersFilter(limits);   // or SetFilter, Drive, GetFilter
//   if (window->isUpdate_) Refresh();
#pragma once

#include "game/card/sort/SortWindow.h"

namespace game {

// What a list cannot sort or filter by. A sort that it lacks falls back to rarity.
struct CardSortLimits {
  bool hidesChara = false;
  bool hidesBonusSort = true, hidesBonusFilter = true;

  std::vector<CardSortType> HiddenSorts() const;
  std::vector<CardFilterType> HiddenFilters() const;
  CardSortFilter WithOfferedSort(CardSortFilter filter) const;
  CardSortFilter ForList(const CardSortFilter& filter) const;  // also ignores the hidden categories
};

class CardSortWindow : public SortWindow<CardSortWindow, CardSortFilter> {
 public:
  using CardSortFilter = game::CardSortFilter;

  static std::string SortName(CardSortType type);  // empty for what is no sort
  static std::string SortName(const CardSortFilter& filter) { return SortName(filter.sortState_); }

  // Runs the window on the player's own state, and saves a change.
  Step EditPlayersFilter(CardSortLimits limits);

 protected:
  void SetUp() override;
};

}  // namespace game
