#pragma once

#include <cstdint>
#include <map>

namespace sample {

// How the player stands with one islander.
struct Friendship {
  static constexpr int ASKED = 1;   // the player waits for an answer
  static constexpr int ASKING = 2;  // the islander does
  static constexpr int FRIENDS = 3;

  int state = 0;
  std::int64_t since = 0;
  bool fresh = false;  // the player has not seen it in a list yet

  void Fields(auto field) {
    field("state", state);
    field("since", since);
    field("fresh", fresh);
  }
};

struct Friends {
  std::map<int, Friendship> ties;  // by islander; strangers have none

  void Fields(auto field) { field("ties", ties); }
};

}  // namespace sample
