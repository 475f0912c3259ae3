/*
 * Turns a fixed grid into slightly scattered places and hands them out one by one for each group.
 * ResetPhase1 has to run before NextPosition, since the lists are empty until then, and a place
 * given out is gone until the next reset.
 */
#include "game/battle/rules/MobPositionSlot.h"

#include "game/util/Maths.h"

namespace game {

namespace {

constexpr int ROWS = 3, COLUMNS = 12;
// Group × 10 + level; the gap in the last row is the critic's.
constexpr int GRID[ROWS][COLUMNS] = {{12, 11, 12, 11, 2, 1, 2, 1, 22, 21, 22, 22},
                                     {12, 12, 11, 2, 1, 2, 1, 2, 21, 22, 21, 22},
                                     {13, 13, 3, 13, 3, 0, 0, 3, 23, 1, 23, 23}};
constexpr float FIRST_ROW = -2.3f, ROW_DEPTH = 1.3f, BEND = 0.5f, DEGREES_A_UNIT = 20;
constexpr float ROW_SHIFT = 0.5f, SCATTER = 0.2f;

}  // namespace

void MobPositionSlot::ResetPhase1() {
  m_Slot = {};
  for (int row = 0; row < ROWS; ++row) {
    // Drawn once for each row, so the whole row moves sideways together.
    const float shift = Util::RandFloat(-ROW_SHIFT, ROW_SHIFT);
    for (int column = 0; column < COLUMNS; ++column) {
      // 12 is group 1, level 2, and goes to m_Slot[1][1]; a plain 2 is group 0.
      const int group = GRID[row][column] / 10, level = GRID[row][column] % 10;
      if (level == 0) continue;
      // Centres the row on 0: the columns run from -5.5 to 5.5 before shift and scatter.
      const float x =
          static_cast<float>(column) - (COLUMNS - 1) * 0.5f + shift + Util::RandFloat(-SCATTER, SCATTER);
      const float z = FIRST_ROW - ROW_DEPTH * static_cast<float>(row) + Util::RandFloat(-SCATTER, SCATTER) -
                      BEND * Util::CosDeg(DEGREES_A_UNIT * x);
      m_Slot[group][level - 1].push_back({level, {x, 0, z}});
    }
  }
}

std::optional<MobPosition> MobPositionSlot::NextPosition(int group) {
  // The lists are in order of level, so level 2 is touched only when level 1 is empty. Within a
  // level the choice is random.
  for (std::vector<MobPosition>& free : m_Slot.at(group)) {
    if (free.empty()) continue;
    const auto chosen = free.begin() + Util::RandInt(0, static_cast<int>(free.size()) - 1);
    const MobPosition place = *chosen;
    free.erase(chosen);
    return place;
  }
  return std::nullopt;
}

}  // namespace game
