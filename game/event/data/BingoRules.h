// The bingo sheet in numbers. A prize (1 to 8) is the cell one below its number; the ninth cell is the free
// middle. Lines are numbered from 1 as the server numbers them.
#pragma once

#include <array>
#include <functional>
#include <vector>

#include "game/event/data/MBingoDrop.h"
#include "game/event/data/MBingorouletteGroup.h"
#include "game/event/data/MBingorouletteSheets.h"
#include "game/event/data/MRouletteDrop.h"

namespace game::bingo {

inline constexpr int PRIZES = 8, FREE_CELL = 8, CELLS = 9, LINES = 8;

// Rows, columns, diagonals.
inline constexpr std::array<std::array<int, 3>, LINES> m_BingoLineHits = {
    {{1, 0, 2}, {7, 8, 6}, {5, 3, 4}, {1, 7, 5}, {0, 8, 3}, {2, 6, 4}, {1, 8, 4}, {2, 8, 5}}};
inline constexpr std::array<int, PRIZES> m_PrizePosition = {0, 6, 4, 2, 1, 7, 5, 3};  // eighths of the wheel

std::vector<int> CompleteLines(const std::function<bool(int prize)>& isDrawn);
std::vector<int> NewLines(const std::vector<int>& before, std::vector<int> after);  // as they light up
// How many lines open the next sheet; 0 when it is always open.
int RequiredLines(const std::vector<Row<MBingoDrop::One>>& rewards, int atMost = LINES);

// Where a wheel at `angle` comes to rest on the prize, counted on from there: at least a turn and a half.
float StopAngle(int prize, float angle);
float SlowedAngle(float angle, float stop);  // a frame later

// The rows of one sheet of an event.
struct SheetRows {
  // False, and logged, unless all of them are there.
  bool FindRows(const MBingorouletteGroup& groups, const MBingorouletteSheets& sheets,
                const MRouletteDrop& prizes, const MBingoDrop& lines, int event_id, int sheetnum);

  Row<MBingorouletteGroup::One> m_BingoGroup;
  Row<MBingorouletteSheets::One> m_BingoSheet;
  std::vector<Row<MRouletteDrop::One>> m_RouletteDrops;  // by prize
  std::vector<Row<MBingoDrop::One>> m_BingoDrops;        // by lines; the last is for the whole sheet
};

}  // namespace game::bingo
