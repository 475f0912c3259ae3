/*
 * Numbers the rarities and labels them; a number outside 1 to 4 gets an empty label.
 */
#pragma once

#include <string>

namespace game::CardRarity {

inline constexpr int N = 1, R = 2, SR = 3, SSR = 4;

inline std::string ToString(int rarity) {
  constexpr const char* LABELS[] = {"", "N", "R", "SR", "SSR"};
  return rarity >= N && rarity <= SSR ? LABELS[rarity] : "";
}

}  // namespace game::CardRarity
