#pragma once

#include <cstdint>
#include <map>
#include <set>

namespace sample {

// How the player stands with one islander or other player.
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
  std::map<int, Friendship> ties;  // by the other's id; strangers have none
  std::set<int> invited;           // islanders who have asked her once, and never do again
  int lent = 0;                    // battles of other players with her card, not thanked for yet
  std::int64_t thanked = 0;

  void Fields(auto field) {
    field("ties", ties);
    field("invited", invited);
    field("lent", lent);
    field("thanked", thanked);
  }
};

}  // namespace sample
