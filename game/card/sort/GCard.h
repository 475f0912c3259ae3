// A card of the game as the gallery sorts it, owned or not.
#pragma once

#include <cstdint>
#include <limits>

namespace game {

struct GCard {
  static constexpr int NOT_GET = std::numeric_limits<int>::max();

  int card_id = 0;
  int get_id = NOT_GET;  // the slot of the player's first copy
  int rarity = 0, attr = 0, chara_id = 0;
  std::int64_t implementation = 0;  // its release in seconds; 0 for one that has always been there

  bool is_get() const { return get_id != NOT_GET; }
};

}  // namespace game
