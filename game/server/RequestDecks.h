// Decks as the server stores them: without gaps, and with the costumes that the server knows.
#pragma once

#include "game/server/DBConnect.h"

namespace game {

// No decks at all are told by one with the id 0.
JSON2Array WriteBattleDecks(const DBConnect::BattleDecks& decks);
// A concert that begins takes no costumes at all; a deck that is stored takes none for each member.
JSON2Array WriteConcertDecks(const DBConnect::ConcertDecks& decks, bool is_start);

}  // namespace game
