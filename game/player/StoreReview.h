// Asks the player for a review in the store, at moments that the server chooses.
#pragma once

#include "engine/base/Step.h"
#include "game/player/data/Shops.h"
#include "game/util/Callbacks.h"

namespace game::Util {

// NONE asks without a reason. A failed call ends it and tells the caller, if that wants to know.
engine::Step RequestStoreReview(StoreReviewType type, SimpleFunc connectErrorFunc = {});

}  // namespace game::Util
