#include "sample/server/rules/Concerts.h"

#include "game/event/data/MEventList.h"
#include "game/quest/data/MMainQuest.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/quest/data/ScoreRank.h"
#include "game/util/Kinds.h"
#include "sample/server/rules/Gains.h"

namespace sample {

void SettleConcert(const Turn& turn, Gains& gains, const game::MMainQuestAreaOne& quest, bool is_cleared,
                   int rank) {
  if (quest.area_type != game::AreaType::CONCERT) return;
  Require(is_cleared == (rank >= game::ScoreRank::B), INVALID_INPUT, "rank and outcome do not agree");
  const auto stage = turn.tables.stages->Get(quest.stage_id);
  const auto event = stage ? turn.tables.events->Get(stage->event_id) : nullptr;
  if (event && quest.use_event_ticket > 0)
    gains.TakeItem(event->ticket_id, quest.use_event_ticket * turn.me.performance.times);
}

}  // namespace sample
