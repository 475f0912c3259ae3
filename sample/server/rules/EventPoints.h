// The tickets and points that the quests of an event bring, and the rewards for the points.
#pragma once

#include <optional>
#include <string>

#include "game/util/Date.h"
#include "sample/server/Json.h"
#include "sample/server/Turn.h"

namespace game {
struct EventReward;
struct MEventScheduleOne;
struct MMainQuestAreaOne;
}  // namespace game

namespace sample {

class Gains;

// For one cleared run; `result` is what the reply tells of that run. A skip names how many came before it.
void PayEventQuest(const Turn& turn, Gains& gains, const game::MMainQuestAreaOne& quest, int rank, int fans,
                   int before, Json& result);
// After anything that may have brought points: what they have reached goes to the present box.
void PayPointRewards(const Turn& turn, Gains& gains, Json& reply);
// At the end of all: for whoever has not chosen a card, the first one comes first.
void PayWaitingCards(const Turn& turn, Gains& gains, int event_id);

// How many seasons the ranking of a run has. Season 0 is the whole run.
int SeasonsOf(const game::MEventScheduleOne& run);
// Pays a ranking that is over, once, and gives how the player stood: "plc" and "pt". Null when nothing is
// due.
Json PayPlace(const Turn& turn, Gains& gains, const game::MEventScheduleOne& run, int season);
// Her share of what the whole island has gathered by now, for whoever has played.
void PayShareOfTotal(const Turn& turn, Gains& gains, const game::MEventScheduleOne& run);

// When a season of an event's ranking ends; the next one begins then. None for a season that it lacks. The
// tables' own methods go by the data version that a client was told, so they do not serve here.
std::optional<game::Date> EndOfSeason(const Tables& tables, int event_id, int season);

int EventPointsOf(const Turn& turn, int event_id);  // all that were ever received
// Presents all of it; jewels in place of an outfit or a title that she has.
void PresentReward(const Turn& turn, Gains& gains, const game::EventReward& reward, int friend_points,
                   const std::string& comment);

}  // namespace sample
