// How lists of assist cards are sorted and narrowed: the player's own ones (the file ascard_sort.dat) and the
// gallery's, which holds every card of the table.
#pragma once

#include "game/player/SortFilterBase.h"

namespace game {

class HaveAssistCard;
struct MAssistCardOne;

enum class AssistCardSortType {
  RARITY = 0,
  LEVEL = 1,
  PERFORMANCE = 2,
  HARMONY = 3,
  RHYTHM = 4,
  MELODY = 5,
  BLOOMING = 6,
  SKILLROAD = 7,
  CARD_SLOT = 8,
  TYPE_NUM = 9,
  PROPERTY = 10,   // these two only for the gallery
  IMPLEMENT = 11,  // by release
};

enum class AssistCardFilterType {
  IS_HAVE = -1,  // only for the gallery: 1 owned, 2 not
  RARITY = 0,
  PROPERTY = 1,       // the type of instruments
  PASSIVE_SKILL = 2,  // rows of MSkillType
  TYPE_NUM = 3,
};

class AssistCardSortFilter : public SortFilterBase<AssistCardSortType, AssistCardFilterType> {
 public:
  AssistCardSortFilter();

  bool IsApplicableCard(const HaveAssistCard& card) const;
  bool IsApplicableCard(const MAssistCardOne& row) const;
  bool IsMatchFilter(FilterType type, const HaveAssistCard& card) const;
  bool IsMatchFilter(FilterType type, const MAssistCardOne& row) const;

  // The ids of all cards of the table that pass, the lowest first.
  std::vector<int> GetSortFilterList() const;
};

}  // namespace game
