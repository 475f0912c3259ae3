// Who is the player's friend. Islanders who ride every day say yes to a request within the hour, and a few
// ask by themselves; other players of this server answer when they choose to.
#pragma once

#include "sample/server/Calls.h"
#include "sample/server/rules/Islanders.h"

namespace sample {

void SettleFriendships(Call& call);  // takes in what has happened meanwhile; before anything is told

int TieWith(const Player& me, const Islander& islander);  // a state of Friendship, 0 for strangers
int CountTies(const Player& me, int state);
int FriendLimit(const Turn& turn);                      // by the player's rank
bool HasRoom(const Turn& turn, const Islander& other);  // for another friend
Json FriendMarks(Call& call);                           // "newfr", "newfrorder"

}  // namespace sample
