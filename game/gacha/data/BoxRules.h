// The counts of an event's box.
#pragma once

#include <algorithm>
#include <optional>

namespace game::BoxRules {

// The draws of the button for as many as possible: 2 to 9, or whole tens from 20. None where the other two
// buttons do as well.
constexpr std::optional<int> MostDraws(int held, int price, int prizesLeft) {
  constexpr int TEN = 10;
  const int most = std::min(price > 0 ? held / price : 0, prizesLeft);
  if (most >= 2 * TEN) return most - most % TEN;
  if (most >= 2 && most < TEN) return most;
  return std::nullopt;
}

}  // namespace game::BoxRules
