/*
 * Works out the lines, the wheel and the table rows of a bingo sheet. The line functions keep no
 * state and pass 1-based line numbers among themselves. FindRows instead fills its own fields,
 * going from event to group to sheet to the two reward lists.
 */
#include "game/event/data/BingoRules.h"

#include <algorithm>

#include "engine/base/Log.h"

namespace game::bingo {

std::vector<int> CompleteLines(const std::function<bool(int prize)>& isDrawn) {
  const auto isLit = [&](int cell) { return cell == FREE_CELL || isDrawn(cell + 1); };
  std::vector<int> lines;
  for (int line = 1; line <= LINES; ++line) {
    if (std::ranges::all_of(m_BingoLineHits[line - 1], isLit)) lines.push_back(line);
  }
  return lines;
}

std::vector<int> NewLines(const std::vector<int>& before, std::vector<int> after) {
  constexpr int m_BingoLineOrder[] = {3, 4, 5, 0, 1, 2, 6, 7};  // columns first
  std::erase_if(after,
                [&](int line) { return line < 1 || line > LINES || std::ranges::count(before, line); });
  std::ranges::stable_sort(after, {}, [&](int line) { return m_BingoLineOrder[line - 1]; });
  return after;
}

int RequiredLines(const std::vector<Row<MBingoDrop::One>>& rewards, int atMost) {
  int lines = 0;
  for (const Row<MBingoDrop::One>& reward : rewards) {
    if (reward->required_items_flag && reward->line <= atMost) lines = std::max(lines, reward->line);
  }
  return lines;
}

float StopAngle(int prize, float angle) {
  constexpr float TURN = 360, SLOT = 45, MIDDLE = 23, SHORTEST = 540;
  // From angle 0, prize 2 stops at 6 * 45 + 23 + 360 = 653; prize 1 gets 383, under 540, and so
  // 743.
  const float stop = static_cast<float>(m_PrizePosition[prize - 1]) * SLOT + MIDDLE + TURN;
  return stop - angle < SHORTEST ? stop + TURN : stop;
}

float SlowedAngle(float angle, float stop) {
  constexpr float FULL_SPEED = 30, CRAWL = 0.1f, DAMPING = 1.15f;
  // CRAWL keeps the step above zero near the stop, about 2.6 degrees there against 28.7 from angle
  // 0. The result may pass the stop.
  return angle + ((stop - angle) / stop + CRAWL) / DAMPING * FULL_SPEED;
}

bool SheetRows::FindRows(const MBingorouletteGroup& groups, const MBingorouletteSheets& sheets,
                         const MRouletteDrop& prizes, const MBingoDrop& lines, int event_id, int sheetnum) {
  m_BingoGroup = groups.Get_FromEvent(event_id);
  m_BingoSheet =
      m_BingoGroup ? sheets.Get_FromBingoAndCount(m_BingoGroup->bingoroulette_id, sheetnum, 0) : nullptr;
  // Without a sheet the lists are still replaced, and the result is false.
  const int sheet = m_BingoSheet ? m_BingoSheet->bingocard_id : 0;
  m_RouletteDrops = prizes.GetList(sheet);
  m_BingoDrops = lines.GetList(sheet);
  const bool isWhole = m_BingoSheet && m_RouletteDrops.size() == PRIZES && m_BingoDrops.size() == LINES;
  if (!isWhole) engine::LogError("Sheet {0} of the bingo event {1} lacks rows", sheetnum, event_id);
  return isWhole;
}

}  // namespace game::bingo
