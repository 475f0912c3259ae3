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

}  // namespace sample
