// The mark that a tap goes on: it pulses once a second.
#pragma once

#include <cmath>
#include <numbers>

namespace game {

inline float NextIconAlpha(float seconds) {
  return (155 + 60 * std::sin(2 * std::numbers::pi_v<float> * std::fmod(seconds, 1.0f))) / 255;
}

}  // namespace game
