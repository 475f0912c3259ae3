// The tickets and points that the quests of an event bring, and the rewards for the points.
#pragma once

#include <string>

#include "sample/server/Turn.h"

namespace game {
struct EventReward;
struct MMainQuestAreaOne;
}  // namespace game

namespace sample {

class Gains;

// For one cleared run; `result` is what the reply tells of that run.
void PayEventQuest(const Turn& turn, Gains& gains, const game::MMainQuestAreaOne& quest, int rank, int fans,
                   Json& result);
// After anything that may have brought points: what they have reached goes to the present box.
void PayPointRewards(const Turn& turn, Gains& gains, Json& reply);

int EventPointsOf(const Turn& turn, int event_id);  // all that were ever received
void PresentReward(Gains& gains, const game::EventReward& reward, int friend_points,
                   const std::string& comment);

}  // namespace sample
