/*
 * Keeps a player's past draws, each with its goods, time and prizes, and hands every field with
 * its name to a visitor.
 */
#pragma once

#include <cstdint>
#include <vector>

namespace sample {

struct PastPrize {
  int card = 0;
  int item = 0, count = 0;

  void Fields(auto field) {
    field("card", card);
    field("item", item);
    field("count", count);
  }
};

struct PastDraw {
  int goods = 0;
  std::int64_t time = 0;
  std::vector<PastPrize> prizes;

  void Fields(auto field) {
    field("goods", goods);
    field("time", time);
    field("prizes", prizes);
  }
};

}  // namespace sample
