#pragma once

#include "sample/server/Calls.h"

namespace sample {

void StoreDecks(Call& call);      // the decks of a request ("decks") and which is in use ("acdkid")
Json DeckList(const Player& me);  // "livacdkid", "cctacdkid", "decks"

}  // namespace sample
