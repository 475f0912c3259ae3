// A critic visits the battles of some stages, the likelier the longer since the last time, and one level
// harder each time he was won over.
#pragma once

#include "game/battle/data/MBossEnemy.h"
#include "sample/server/Json.h"
#include "sample/server/Turn.h"

namespace game {
struct MMainQuestAreaOne;
}

namespace sample {

// At the beginning of a performance. Testers may call him to any battle.
void MeetCritic(const Turn& turn, const game::MMainQuestAreaOne& quest, bool is_called, Json& reply);
// At its end. Gives the row of his level when that is won for the first time, and has to be paid.
game::Row<game::MBossEnemy::One> PartFromCritic(const Turn& turn, bool is_won_over);

Json CriticLevels(const Player& me);  // "bosslv" of the list of quests

// Now and then he comes to the concert of an event, for a while or until he has heard it.
void InviteCritic(const Turn& turn, int event_id, int stage_id);
int PointsFromCritic(const Turn& turn, int stage_id, int points);   // that his presence adds
void TellCriticVisit(const Turn& turn, int stage_id, Json& reply);  // "evtboss" after a performance
Json CriticVisits(const Turn& turn);                                // "evtboss" of the list of quests

}  // namespace sample
