// The floor of the members' hub: five rows of tiles that widen towards the front.
#pragma once

#include <array>
#include <vector>

#include "engine/base/Geometry.h"

namespace game::HubFloor {

inline constexpr float SD_POS_OFFSET_X = -300, SD_POS_OFFSET_Y = -20, SD_PANEL_WIDTH = 80,
                       SD_PANEL_HEIGHT = 50;
inline constexpr int SD_PANEL_NUM_X = 6, SD_PANEL_NUM_Y = 5;

struct Tile {
  int x = 0, y = 0;
  bool operator==(const Tile&) const = default;
};

constexpr int GetMaxX(int y) {  // how many tiles the row has
  return y + SD_PANEL_NUM_X;
}
constexpr bool Exists(Tile tile) {
  return tile.x >= 0 && tile.x < GetMaxX(tile.y) && tile.y >= 0 && tile.y < SD_PANEL_NUM_Y;
}
engine::Vec2 GetSDPanelPos(Tile tile);
Tile StartTile(int index);  // of a member, in the order of the deck
// Where a walker may want to go. From the right end of a row the way back leads to no tile.
std::vector<Tile> Ways(Tile from);

// The kinds of system voices that a walker may say at this hour of the day.
std::array<int, 7> VoiceKinds(int hour);

}  // namespace game::HubFloor
