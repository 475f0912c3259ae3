// How a character's profile sorts the character's cards, the file prof_sort.dat.
#pragma once

namespace game {

class ProfSortFilter {
 public:
  enum class SortType { NONE = 0, RARITY = 1, BLOOMING = 2, TRUST_LV = 3 };

  SortType sortState = SortType::NONE;

  void SetSortType(SortType type) { sortState = type; }
};

}  // namespace game
