// How far a player has come with a mission.
#pragma once

#include <cstdint>

namespace sample {

struct MissionRecord {
  std::int64_t round = 0;  // the day or week of one that returns
  int progress = 0;
  int told = 0;  // the progress of which the client has heard
  bool paid = false;

  void Fields(auto field) {
    field("round", round);
    field("progress", progress);
    field("told", told);
    field("paid", paid);
  }
};

}  // namespace sample
