/*
 * Checks which gifts the filter lets through and how received gifts are gathered into rows. The
 * gifts are plain GiftInfo values built by Of, so neither a player nor a server is needed.
 */
#include "game/present/GiftFilter.h"

#include <gtest/gtest.h>

#include "game/util/Clocks.h"

namespace game {
namespace {

// The default limit is PERMANENT_MEAN_TIME, which the filter takes as no limit.
GiftInfo Of(int type, int id = 0, int thing = 0, int number = 1) {
  return {.id = id, .number = number, .limit = Util::PERMANENT_MEAN_TIME, .Type = type, .val_ = thing};
}

TEST(GiftFilterTest, KindsWithoutAChoiceGoWithTheCards) {
  // Posters pass with all six bits set and fail at 62, where just the lowest, that of the cards,
  // is missing. A kind without a bit of its own therefore follows the cards, as assist cards do.
  const struct {
    int bits, type;
    bool passes;
  } cases[] = {{63, GiftInfo::GiftTypePoster, true},       {62, GiftInfo::GiftTypePoster, false},
               {62, GiftInfo::GiftTypeAchievement, false}, {1, GiftInfo::GiftTypeCard, true},
               {16, GiftInfo::GiftTypeCard, false},        {1, GiftInfo::GiftTypeAssistCard, true},
               {2, GiftInfo::GiftTypeItem, true},          {8, GiftInfo::GiftTypeItem, false}};
  for (const auto& [bits, type, passes] : cases) {
    GiftFilter filter;
    filter.kinds.FilterStatus = bits;
    EXPECT_EQ(filter.Passes(Of(type)), passes) << bits << " " << type;
  }
}

TEST(GiftFilterTest, TheLastChoiceCannotBeSwitchedOff) {
  GiftFilter filter;
  GiftInfo expiring = Of(GiftInfo::GiftTypeItem);
  // One second off the permanent date is enough to count as a gift with a limit.
  expiring.limit.AddSec(-1);
  filter.limits.Press(GiftFilter::NO_LIMIT);
  filter.limits.Decision();
  EXPECT_TRUE(filter.Passes(expiring));
  EXPECT_FALSE(filter.Passes(Of(GiftInfo::GiftTypeItem)));
  // This would leave no choice at all, which Decision does not let stand.
  filter.limits.Press(GiftFilter::WITH_LIMIT);
  filter.limits.Decision();
  EXPECT_TRUE(filter.limits.MaxCheck());
}

TEST(GiftFilterTest, ReceivedCurrenciesAndItemsShareRowsButCardsDoNot) {
  std::vector<std::pair<int, int>> rows;
  for (const GiftInfo& row :
       MergeReceivedGifts({Of(GiftInfo::GiftTypeDia, 7, 0, 5), Of(GiftInfo::GiftTypeCard, 6, 10000),
                           Of(GiftInfo::GiftTypeCard, 5, 10000), Of(GiftInfo::GiftTypeItem, 4, 1001, 2),
                           Of(GiftInfo::GiftTypeItem, 3, 2001), Of(GiftInfo::GiftTypeItem, 2, 1001),
                           Of(GiftInfo::GiftTypeDia, 1, 0, 50)}))
    rows.emplace_back(row.id, row.number);
  // A shared row takes the lowest id and the sum of the numbers: currencies 7 and 1 become row 1
  // with 5 + 50 = 55. Cards 5 and 6 stay apart although they are the same card, and the rows are
  // in order of id.
  EXPECT_EQ(rows, (std::vector<std::pair<int, int>>{{1, 55}, {2, 3}, {3, 1}, {5, 1}, {6, 1}}));
}

}  // namespace
}  // namespace game
