// Lets results arrive the way the frame loop does, until a condition holds.
#pragma once

#include <chrono>

#include "engine/base/Worker.h"

namespace engine {

// False when it does not come true within ten seconds.
template <class Condition>
bool Await(Condition condition) {
  const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
  for (;;) {
    worker::HandOver();
    if (condition()) return true;
    if (std::chrono::steady_clock::now() > end) return false;
    worker::WaitForResults(0.005);
  }
}

}  // namespace engine
