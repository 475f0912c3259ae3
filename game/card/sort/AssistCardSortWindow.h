// Chooses how a list of assist cards is sorted and narrowed; used as CardSortWindow is.
#pragma once

#include "game/card/sort/SortWindow.h"

namespace game {

class AssistCardSortWindow : public SortWindow<AssistCardSortWindow, AssistCardSortFilter> {
 public:
  using AssistCardSortFilter = game::AssistCardSortFilter;

  static std::string SortName(AssistCardSortType type);  // empty for what is no sort
  static std::string SortName(const AssistCardSortFilter& filter) { return SortName(filter.sortState_); }

  void SetSortType(std::vector<SortType> types);  // exactly these, in this order
  void SetBlurActive(bool isActive) { m_isBlurActive = isActive; }
  Step Drive() override;
  // Runs the window on the player's own state, and saves a change.
  Step EditPlayersFilter();

 private:
  bool m_isBlurActive = false;
};

}  // namespace game
