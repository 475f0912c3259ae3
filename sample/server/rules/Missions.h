// Missions count what the player does. A rule only says what has happened:
//
//   CountForMissions(turn, Task::Trade_cnt, times);
//   CountForMissions(turn, Task::Gacha_lot, 10, gacha_id);
//
// Whatever call it was, its reply then tells which missions have moved. What can be seen on the player (rank,
// levels of cards, nodes cleared, stories read) needs no word from a rule.
#pragma once

#include <vector>

#include "game/mission/data/MMission.h"
#include "sample/server/Json.h"
#include "sample/server/Turn.h"

namespace sample {

using Task = game::MMission::Task;

// A mission that names targets counts only for one of them. For Friend_friend and FreePractice_Lv, `amount`
// is what has been reached, and the highest counts.
void CountForMissions(const Turn& turn, int task, int amount = 1, int target = 0);

// One performance, however many of its members (cards or characters) a mission names. That of an event does
// not count for the missions of another.
void CountDeckForMissions(const Turn& turn, int task, const std::vector<int>& members, int event = 0);

// After every call: "missionUpdates" and "missionCount".
void TellMissions(const Turn& turn, Json& reply);

}  // namespace sample
