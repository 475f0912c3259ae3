#pragma once

#include <map>

namespace sample {

// The box of an event from which the player draws.
struct Box {
  int number = 1;
  std::map<int, int> taken;  // by prize

  void Fields(auto field) {
    field("number", number);
    field("taken", taken);
  }
};

}  // namespace sample
