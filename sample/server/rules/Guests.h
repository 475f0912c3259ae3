// Islanders who lend their card for a battle.
#pragma once

#include "sample/server/Calls.h"

namespace sample {

// Before the performance is paid: the card of the guest that the request names counts for events.
void SeatGuest(Call& call);
// Pays the friend points for the guest that the request names, and tells whether the two could become
// friends: "frcnt", "frmxcnt", "isOrderableFriend". Without a code the guest was one of the client's own.
void ThankGuest(Call& call, int battles);

}  // namespace sample
