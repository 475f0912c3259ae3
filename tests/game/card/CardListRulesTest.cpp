/*
 * Exercises the rules behind card lists: the order of entries, the filter flags, the fallback of a
 * sort and the fading of numbers. Two filters share one idea, that choosing everything equals
 * choosing nothing, but one stores it as an empty set and the other as a full mask. The gallery
 * filter also depends on a static dictionary of characters, which has to be filled before a filter
 * is built.
 */
#include <gtest/gtest.h>

#include "game/card/list/CardEntries.h"
#include "game/card/list/Node_card.h"
#include "game/card/sort/CardSortWindow.h"
#include "game/card/sort/GalleryCardSortFilter.h"

namespace game {
namespace {

std::vector<int> SlotsOf(const CardEntries& entries) {
  std::vector<int> slots;
  for (const CardTypeSlot& entry : entries) slots.push_back(entry.slot);
  return slots;
}

TEST(CardEntriesTest, TheHeadStaysWhenTheOrderTurns) {
  // Slot 0 is the entry for removal, which stays in front and is not counted as a card. Reverse
  // gets the head again so that it turns the cards behind it alone: with 2 in front, 1 and 3
  // change places. A head missing from the list, such as 9, is added as a further card.
  for (const auto& [first, turned] :
       {std::pair(2, std::vector{0, 2, 1, 3}), {9, {0, 9, 1, 2, 3}}, {0, {0, 1, 2, 3}}}) {
    CardEntries entries = CardEntries::Of({1, 2, 3}, false);
    entries.PutFirst(first);
    entries.OfferRemove();
    entries.Reverse(first);
    EXPECT_EQ(SlotsOf(entries), turned);
    EXPECT_EQ(entries.CardCount(), std::ssize(turned) - 1);
  }
}

TEST(FilterChoiceTest, AFullSetIsAnEmptySet) {
  const struct {
    std::set<int> before;
    std::vector<int> taps;
    std::set<int> after;
  } cases[] = {{{}, {2, 3}, {2, 3}},
               {{2}, {2}, {}},
               {{1, 2}, {3, 4}, {}},
               {{1, 2}, {0}, {}},
               {{1, 2, 3, 4}, {2}, {2}}};
  for (const auto& one : cases) {
    FilterChoice choice(4, one.before);
    for (const int flag : one.taps) choice.SwitchFlag(flag);
    EXPECT_EQ(choice.GetEnabledFlags(), one.after);
    EXPECT_EQ(choice.IsOn(FilterChoice::ALL), one.after.empty());
  }
}

TEST(CardSortLimitsTest, ASortThatAListLacksFallsBackToRarity) {
  const CardSortLimits gift{.hidesChara = true}, dropsOnly{.hidesBonusFilter = false};
  CardSortFilter saved;
  saved.SetSortType(CardSortType::CHARA);
  EXPECT_EQ(gift.ForList(saved).sortState_, CardSortType::RARITY);
  EXPECT_TRUE(gift.ForList(saved).ignoreFilterType_.contains(CardFilterType::CHARA));
  EXPECT_EQ(dropsOnly.ForList(saved).sortState_, CardSortType::CHARA);
  // SPECIAL_ATTACK falls back here although no filter type is ignored, so a list can lack a sort
  // without hiding a filter.
  saved.SetSortType(CardSortType::SPECIAL_ATTACK);
  EXPECT_EQ(dropsOnly.ForList(saved).sortState_, CardSortType::RARITY);
  EXPECT_TRUE(dropsOnly.ForList(saved).ignoreFilterType_.empty());
}

TEST(CardNodeTest, ANumberGivesWayToItsBonusForAWhile) {
  // With a bonus, the number is half faded at 0.55, gone from 0.6 to 0.89 and half back at 0.95.
  // Without one it never fades.
  for (const auto& [phase, alpha] :
       {std::pair(0.49f, 1.0f), {0.55f, 0.5f}, {0.6f, 0}, {0.89f, 0}, {0.95f, 0.5f}}) {
    EXPECT_NEAR(NodeCardOne::NumberAlpha(5, phase), alpha, 0.001f) << phase;
    EXPECT_EQ(NodeCardOne::NumberAlpha(0, phase), 1);
  }
}

TEST(GalleryCardSortFilterTest, MasksGoFromAllToOneAndBack) {
  using Filter = GalleryCardSortFilter;
  // The dictionary is static and may hold entries from elsewhere; with no characters known, the
  // mask starts as -1, all bits set.
  Filter::FilterCharaDict.clear();
  const Filter firstVisit;
  EXPECT_EQ(firstVisit.filterState_[Filter::NODE_CHARA], -1);

  Filter::FilterCharaDict = {{0, 0}, {7, 1}, {4, 2}};
  Filter filter;
  EXPECT_FALSE(filter.Compare(firstVisit));
  // Button n toggles bit n - 1, and 0 selects all. From the full mask a tap keeps just its own bit
  // (15 to 2), and switching off the last bit returns to 15, as the second tap on 3 does... 4 to
  // 15.
  for (const auto& [button, mask] :
       {std::pair(2, 2), {3, 6}, {2, 4}, {3, 15}, {1, 1}, {2, 3}, {3, 7}, {4, 15}, {4, 8}, {0, 15}}) {
    filter.SetFlag(Filter::NODE_RARITY, button);
    EXPECT_EQ(filter.filterState_[Filter::NODE_RARITY], mask);
    EXPECT_EQ(filter.GetFlag(Filter::NODE_RARITY, 0), mask == 15);
  }
  filter.SetFlag(Filter::NODE_STATE, 1);
  EXPECT_TRUE(filter.isGet(false));
  EXPECT_FALSE(filter.isGet(true));
  filter.SetFlag(Filter::NODE_CHARA, 2);
  EXPECT_FALSE(filter.GetFlag(Filter::NODE_CHARA, 1));
  filter.SetFlag(Filter::NODE_CHARA, 1);
  EXPECT_TRUE(filter.GetFlag(Filter::NODE_CHARA, 0));
  EXPECT_EQ(filter.filterState_[Filter::NODE_CHARA], 3);  // without those who have no button
}

}  // namespace
}  // namespace game
