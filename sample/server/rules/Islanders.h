// The other players of the sample world: its guests, friends and rankers.
#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "sample/server/Json.h"
#include "sample/server/Turn.h"

namespace sample {

struct Call;

struct Islander {
  int id;  // from 1
  const char* name;
  int rank;
  int card, level, blooms;  // the card that is lent
  int title;                // 0 for none
  int hours_away;           // since the last sign-in, whenever one asks
  bool has_room = true;     // for another friend
  int picture = 1;
  Player* player = nullptr;  // when it stands for another player of this server

  std::string ShowId() const;
  bool RidesDaily() const { return hours_away < 24; }
};

std::span<const Islander> Islanders();  // by rising rank

// The islanders, and behind them the other players of this server who have a name. Good for one call.
std::vector<Islander> Passengers(Call& call);
std::optional<Islander> FindPassenger(Call& call, std::string_view show_id);
int PassengerId(const Player& player);

// "showID", "name", "rnk", the titles and "dt": what every list of players begins with.
Json NameCardOf(const Turn& turn, const Islander& islander);

// What another player has made of the lent card besides its level: PREFIX + "eskid1" and "pnids", and
// "perfbonus". Nothing for islanders.
Json TrainingOf(const Turn& turn, const Islander& islander, const std::string& prefix = "");

}  // namespace sample
