// Who is the player's friend. Islanders say yes to a request within the hour.
#pragma once

#include "sample/server/rules/Islanders.h"

namespace sample {

void SettleFriendships(const Turn& turn);  // takes in the answers that have come; before anything is told

int TieWith(const Player& me, const Islander& islander);  // a state of Friendship, 0 for strangers
int CountTies(const Player& me, int state);
int FriendLimit(const Turn& turn);  // by the player's rank

}  // namespace sample
