// How the player's lists of cards are sorted and narrowed, the file card_sort.dat.
//
//   CardSortFilter filter(*UserData::Get()->cardSortFilter);
//   std::vector<int> slots = HaveCard::GetSortHaveCard(filter, UserData::Get()->haveCard, {});
#pragma once

#include "game/player/SortFilterBase.h"

namespace game {

class HaveCard;

enum class CardSortType {
  RARITY = 0,
  LEVEL = 1,
  PERFORMANCE = 2,
  HARMONY = 3,
  RHYTHM = 4,
  MELODY = 5,
  BLOOMING = 6,
  SKILLROAD = 7,
  TRUST_LEVEL = 8,
  CARD_SLOT = 9,
  CHARA = 10,
  SPECIAL_ATTACK = 11,
  TYPE_NUM = 12,
};

enum class CardFilterType {
  RARITY = 0,
  PROPERTY = 1,          // the card's attribute
  ADDITIONAL_STYLE = 2,  // its last command
  CHARA = 3,             // or OTHER_CHARA_ID
  ACTIVE_SKILL = 4,      // these three: rows of MSkillType
  PASSIVE_SKILL = 5,
  CONCERT_SKILL = 6,
  SPECIAL_ATTACK = 7,  // a CardFilterBonus
  TYPE_NUM = 8,
};

namespace CardFilterBonus {
inline constexpr int EVENT = 1, DROP_PLUS = 2, COIN_UP = 3, NONE = 99;
}

class CardSortFilter : public SortFilterBase<CardSortType, CardFilterType> {
 public:
  static constexpr int OTHER_CHARA_ID = 32;  // stands for all characters marked as "other"

  CardSortFilter();

  using SortFilterBase::SetFlag, SortFilterBase::SetSortType;
  // As files of earlier releases have them: an index of their own, and bit i for the value i + 1.
  void SetSortTypeIndex(int index);
  void SetFlagBits(FilterType type, unsigned bits);

  bool IsApplicableCard(const HaveCard& card, const CardBonus& eventBonus = {},
                        const CardBonus& dropPlus = {}, const CardBonus& coinUp = {}) const;
  bool IsMatchFilter(FilterType type, const HaveCard& card, const CardBonus& eventBonus = {},
                     const CardBonus& dropPlus = {}, const CardBonus& coinUp = {}) const;
};

}  // namespace game
