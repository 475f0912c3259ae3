/*
 * Draws one of several things at random by weight, from a list and a running total that Add keeps
 * in step.
 */
#pragma once

#include <algorithm>
#include <utility>
#include <vector>

#include "sample/server/Turn.h"
#include "sample/server/rules/Chance.h"

namespace sample {

// Things to draw from, each as likely as its weight.
template <class T>
struct Urn {
  void Add(T thing, int weight) {
    if (weight < 1) return;
    things.emplace_back(std::move(thing), weight);
    total += weight;
  }
  const T& Take() const {
    Require(total > 0, INVALID_INPUT, "there is nothing to draw");
    int lot = Chance(total);
    // With weights 2, 3 and 5, a lot of 4 falls to 2 and then to -1, which picks the second. A lot
    // below the total always finds one.
    return std::ranges::find_if(things, [&](const auto& one) { return (lot -= one.second) < 0; })->first;
  }

  std::vector<std::pair<T, int>> things;
  int total = 0;
};

}  // namespace sample
