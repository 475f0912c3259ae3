// Chances that a seed repeats on every machine, apart from those of the game.
#pragma once

#include <cstdint>
#include <random>
#include <vector>

namespace game {

class Dice {
 public:
  explicit Dice(std::uint64_t seed) : m_Bits(seed) {}

  int Between(int lowest, int highest) {
    return lowest + static_cast<int>(m_Bits() % (highest - lowest + 1));
  }
  float Fraction() { return static_cast<float>(m_Bits() >> 40) / (1 << 24); }
  bool OneIn(int times) { return Between(1, times) == 1; }

  template <class List>
  const auto& Among(const List& list) {
    return list[Between(0, static_cast<int>(std::size(list)) - 1)];
  }

  // A place in the list, as likely as its weight says.
  std::size_t Weighted(const std::vector<float>& weights) {
    float left = 0;
    for (const float weight : weights) left += weight;
    left *= Fraction();
    std::size_t place = 0;
    while (place + 1 < weights.size() && (left -= weights[place]) >= 0) ++place;
    return place;
  }

 private:
  std::mt19937_64 m_Bits;
};

}  // namespace game
