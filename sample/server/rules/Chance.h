// The one source of the rules' luck.
#pragma once

#include <functional>

namespace sample {

int Chance(int choices);         // from 0 to one less, all equally likely
void SeedChance(unsigned seed);  // the same luck again, for tests

// While it lives, a test says what comes up.
class FixedChance {
 public:
  explicit FixedChance(std::function<int(int choices)> answer);
  ~FixedChance();
  FixedChance(const FixedChance&) = delete;
  FixedChance& operator=(const FixedChance&) = delete;
};

}  // namespace sample
