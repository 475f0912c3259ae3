// The sheet on which a player stands in one run of a bingo event.
#pragma once

#include <map>

namespace sample {

struct BingoSheet {
  int number = 1;
  std::map<int, int> drawn;  // how often, by prize

  void Fields(auto field) {
    field("number", number);
    field("drawn", drawn);
  }
};

}  // namespace sample
