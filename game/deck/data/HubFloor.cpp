/*
 * Places the tiles of a slanted floor on the screen, gives the tiles beside one, and picks voice
 * kinds by the hour; the functions keep no state.
 */
#include "game/deck/data/HubFloor.h"

namespace game::HubFloor {

engine::Vec2 GetSDPanelPos(Tile tile) {
  const auto x = static_cast<float>(tile.x), y = static_cast<float>(tile.y);
  // Each row starts half a panel further left: tile {3, 1} lies at x = -300 + 80 * 2.5 = -100 and
  // y = -20 - 50 = -70.
  return {SD_POS_OFFSET_X + SD_PANEL_WIDTH * (x - y / 2), SD_POS_OFFSET_Y - SD_PANEL_HEIGHT * y};
}

Tile StartTile(int index) {
  constexpr Tile STARTS[] = {{3, 1}, {4, 2}, {1, 3}, {0, 1}, {4, 0}, {1, 1}};
  return index >= 0 && index < std::ssize(STARTS) ? STARTS[index] : Tile{};
}

std::vector<Tile> Ways(Tile from) {
  std::vector<Tile> ways;
  if (from.x + 1 < GetMaxX(from.y)) ways.push_back({from.x + 1, from.y});
  if (from.x > 0) ways.push_back({from.x - 1, from.y});
  if (from.y > 0) ways.push_back({from.x, from.y - 1});
  if (from.y + 1 < SD_PANEL_NUM_Y) ways.push_back({from.x, from.y + 1});
  return ways;
}

std::array<int, 7> VoiceKinds(int hour) {
  constexpr int MORNING = 14, NOON = 16, EVENING = 18, NIGHT = 20;
  // Night wraps past midnight: hours 20 to 23 and 0 to 3 yield 20 and 21.
  const int greeting = hour < 4 || hour >= 20 ? NIGHT : hour < 10 ? MORNING : hour < 16 ? NOON : EVENING;
  return {9, 10, 11, 12, 13, greeting, greeting + 1};
}

}  // namespace game::HubFloor
