#pragma once

#include <cstdint>
#include <map>

namespace sample {

struct ConcertVisit {
  int run = 0;                         // of the event
  std::int64_t ends = 0, returns = 0;  // when he leaves, and may come again

  void Fields(auto field) {
    field("run", run);
    field("ends", ends);
    field("returns", returns);
  }
};

// How the player stands with the critics.
struct Critics {
  std::map<int, int> levels;             // the highest that was won over, by critic
  std::map<int, int> away;               // battles since the last visit, by stage
  int present = 0, present_level = 0;    // who listens to the performance that goes on
  std::map<int, ConcertVisit> concerts;  // the latest, by stage

  void Fields(auto field) {
    field("levels", levels);
    field("away", away);
    field("present", present);
    field("present_level", present_level);
    field("concerts", concerts);
  }
};

}  // namespace sample
