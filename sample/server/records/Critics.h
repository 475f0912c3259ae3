#pragma once

#include <map>

namespace sample {

// How the player stands with the critics.
struct Critics {
  std::map<int, int> levels;           // the highest that was won over, by critic
  std::map<int, int> away;             // battles since the last visit, by stage
  int present = 0, present_level = 0;  // who listens to the performance that goes on

  void Fields(auto field) {
    field("levels", levels);
    field("away", away);
    field("present", present);
    field("present_level", present_level);
  }
};

}  // namespace sample
