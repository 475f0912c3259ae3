// Free practice: the one that runs, the decks, and what the members have learnt.
#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <vector>

namespace sample {

struct Practice {
  struct Standing {
    int level = 1, exp = 0;

    void Fields(auto field) {
      field("level", level);
      field("exp", exp);
    }
  };

  int menu = 0;  // 0 while none runs
  std::int64_t start = 0, end = 0;
  std::vector<int> members;  // who are at it
  int active_deck = 1;
  std::map<int, std::vector<int>> decks;  // of outfits, 0 for an empty place
  std::map<int, Standing> standings;      // by character
  std::set<int> finished;                 // menus

  void Fields(auto field) {
    field("menu", menu);
    field("start", start);
    field("end", end);
    field("members", members);
    field("active_deck", active_deck);
    field("decks", decks);
    field("standings", standings);
    field("finished", finished);
  }
};

}  // namespace sample
