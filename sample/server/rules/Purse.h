// Money, jewels, friend points, LP and the player's rank.
#pragma once

#include "sample/server/Json.h"
#include "sample/server/Turn.h"

namespace sample {

Json PurseOf(const Player& me);  // as replies tell it

// What is over the brim is lost.
void AddMoney(const Turn& turn, int amount);
void AddJewels(const Turn& turn, int amount);
void AddFriendPoints(const Turn& turn, int amount);
// Refused when there are not enough.
void PayMoney(const Turn& turn, int amount);
void PayJewels(const Turn& turn, int amount);  // the free ones go first
void PayPaidJewels(const Turn& turn, int amount);
void PayFriendPoints(const Turn& turn, int amount);

// LP are counted in seconds of recovery. They come back by themselves up to the rank's maximum, and presents
// and drinks may lift them above it.
int MaxLp(const Turn& turn);
int Lp(const Turn& turn);
void RefreshLp(const Turn& turn);
void AddLp(const Turn& turn, int lp);
void PayLp(const Turn& turn, int lp);

void AddPlayerExp(const Turn& turn, int exp);  // each rank-up adds a full load of LP

}  // namespace sample
