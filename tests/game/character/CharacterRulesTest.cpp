/*
 * Tests the rules for previewing gifts, arranging members and moving about the hub floor.
 * GiftPreview works out levels from a trust table that it only points to, so the table must
 * outlive it. SchoolOrder turns a series of taps into an order, and HubFloor answers from tile or
 * hour alone.
 */
#include <gtest/gtest.h>

#include "game/character/data/GiftPreview.h"
#include "game/character/data/SchoolOrder.h"
#include "game/deck/data/HubFloor.h"

namespace game {
namespace {

TEST(GiftPreviewTest, CountsOverAllLevels) {
  // Summed up, the levels begin at 50, 150, 300, 500 and 750. One gift makes 290, so the bar
  // stands at (290 - 150) / 150; three make 510, which reaches maxLevel 4 and fills it.
  const auto table = MCardTrustExp::Create("type,lv,next\n1,1,50\n1,2,100\n1,3,150\n1,4,200\n1,5,250\n");
  const GiftPreview gift{
      .table = table.get(), .type = 1, .total = 180, .maxLevel = 4, .points = 110, .held = 10};
  const struct {
    int count, level;
    float fill;
    bool canAdd;
  } CASES[] = {
      {0, 2, 0.2f, true}, {1, 2, 140 / 150.0f, true}, {2, 3, 0.5f, true}, {3, 4, 1, false}, {9, 4, 1, false}};
  for (const auto& [count, level, fill, canAdd] : CASES) {
    SCOPED_TRACE(count);
    EXPECT_EQ(gift.Level(count), level);
    EXPECT_FLOAT_EQ(gift.FillAt(gift.TotalWith(count)), fill);
    EXPECT_EQ(gift.CanAdd(count), canAdd);
  }
  EXPECT_EQ(gift.Most(0), 3);

  GiftPreview few = gift;
  few.held = 2;
  EXPECT_EQ(few.Most(0), 2);
  GiftPreview beyondTheTable = gift;
  beyondTheTable.maxLevel = 9;
  // 800 lies past the last row, so there is no next step to measure against and the bar is empty.
  EXPECT_EQ(beyondTheTable.FillAt(800), 0);
}

TEST(SchoolOrderTest, NumbersAndSwaps) {
  using Records = SchoolOrder::Records;
  constexpr int MODE = -1;
  // Taps are positions in the list, and expected pairs are a member and its number. Tapped members
  // are numbered from 1 and the others follow in the order passed to SortMemberIndex. Entering and
  // leaving swap mode clears the taps. A swap exchanges places while each member keeps its number,
  // and a second tap on the same place cancels the selection.
  const std::pair<std::vector<int>, Records> CASES[] = {
      {{}, {{1, 1}, {2, 2}, {3, 3}}},
      {{0, 2}, {{3, 1}, {2, 2}, {1, 3}}},
      {{1, 0, 2, 1}, {{3, 1}, {2, 2}, {1, 3}}},  // the first loses its number
      {{0, 1, MODE, MODE, 2}, {{2, 1}, {1, 2}, {3, 3}}},
      {{MODE, 0, 2}, {{2, 9}, {1, 8}, {3, 7}}},
      {{MODE, 0, 0, 1}, {{3, 7}, {1, 8}, {2, 9}}}};
  for (const auto& [taps, expected] : CASES) {
    SchoolOrder order({{3, 7}, {1, 8}, {2, 9}});
    for (const int tap : taps) tap == MODE ? order.ToggleSwapMode() : order.Tap(tap);
    EXPECT_EQ(order.SortMemberIndex({1, 2, 3}), expected) << testing::PrintToString(taps);
  }
}

TEST(HubFloorTest, EdgesAndHours) {
  using Tiles = std::vector<HubFloor::Tile>;
  EXPECT_EQ(HubFloor::Ways({0, 0}), (Tiles{{1, 0}, {0, 1}}));
  EXPECT_EQ(HubFloor::Ways({5, 0}), (Tiles{{4, 0}, {5, 1}}));
  EXPECT_FALSE(HubFloor::Exists({7, 1}));
  EXPECT_EQ(HubFloor::GetSDPanelPos({3, 1}), engine::Vec2(-100, -70));
  // Kind 20 runs across midnight, from hour 20 until the change at 4.
  for (const auto& [hour, kind] :
       {std::pair(3, 20), {4, 14}, {9, 14}, {10, 16}, {16, 18}, {19, 18}, {20, 20}})
    EXPECT_EQ(HubFloor::VoiceKinds(hour)[5], kind) << hour;
}

}  // namespace
}  // namespace game
