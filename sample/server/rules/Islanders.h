// The other players of the sample world: its guests, friends and rankers.
#pragma once

#include <span>
#include <string>
#include <string_view>

#include "sample/server/Json.h"
#include "sample/server/Turn.h"

namespace sample {

struct Islander {
  int id;  // from 1
  const char* name;
  int rank;
  int card, level, blooms;  // the card that is lent
  int title;                // 0 for none
  int hours_away;           // since the last sign-in, whenever one asks
  bool has_room = true;     // for another friend

  std::string ShowId() const;
};

std::span<const Islander> Islanders();  // by rising rank
const Islander* FindIslander(std::string_view show_id);

// "showID", "name", "rnk", the titles and "dt": what every list of players begins with.
Json NameCardOf(const Turn& turn, const Islander& islander);

}  // namespace sample
