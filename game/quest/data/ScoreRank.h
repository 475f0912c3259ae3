#pragma once

#include <string>

namespace game::ScoreRank {

inline constexpr int C = 1, B = 2, A = 3, S = 4, SS = 5, SSS = 6;

inline std::string RankToString(int scoreRank) {
  constexpr const char* NAMES[] = {"C", "C", "B", "A", "S", "SS", "SSS"};
  return scoreRank >= C && scoreRank <= SSS ? NAMES[scoreRank] : "C";
}

}  // namespace game::ScoreRank
