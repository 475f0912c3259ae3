// Chooses how a list of cards is sorted and narrowed. It works on a copy; the caller keeps and saves the
// result.
//
//   const Ref<CardSortWindow> window = CreateSubScene<CardSortWindow>();
//   window->RemoveSortType({CardSortType::CHARA});
//   window->SetFilter(filter);
//   co_await window->Drive();
//   if (window->isUpdate_) window->GetFilter(filter);
#pragma once

#include "game/frame/NamePage.h"
#include "game/player/CardSortFilter.h"

namespace game {

class CardSortWindow : public NamePage {
 public:
  using CardSortFilter = game::CardSortFilter;

  bool isUpdate_ = false;

  static std::string SortName(CardSortType) { return {}; }
  static std::string SortName(const CardSortFilter& filter) { return SortName(filter.sortState_); }
  void SetFilter(const CardSortFilter& filter) { workFilter_ = filter; }
  void GetFilter(CardSortFilter& filter) const { filter = workFilter_; }
  void RemoveSortType(const std::vector<CardSortType>&) {}
  void RemoveFilterType(const std::vector<CardFilterType>&) {}

 private:
  CardSortFilter workFilter_;
};

}  // namespace game
