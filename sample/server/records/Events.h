#pragma once

#include <map>
#include <set>

namespace sample {

// What the player has done in one event. The points themselves are an item.
struct EventRecord {
  bool has_played = false;  // only then the player has a place
  std::map<int, int> season_points;
  int choice = 0;               // of a card
  std::set<int> point_rewards;  // paid
  std::set<int> rankings;       // paid: 0 the whole event, else a season
  std::set<int> total_rewards;  // paid, by percentage

  void Fields(auto field) {
    field("has_played", has_played);
    field("season_points", season_points);
    field("choice", choice);
    field("point_rewards", point_rewards);
    field("rankings", rankings);
    field("total_rewards", total_rewards);
  }
};

}  // namespace sample
