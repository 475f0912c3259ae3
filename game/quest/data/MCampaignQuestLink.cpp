/*
 * Finds the row of a stage that is valid now; a missing start or end leaves that side open.
 */
#include "game/quest/data/MCampaignQuestLink.h"

#include "game/util/Clocks.h"

namespace game {

bool MCampaignQuestLinkOne::IsValid() const {
  const Date now = Util::JapaneseDate();
  return (!start_time || *start_time <= now) && (!end_time || now <= *end_time);
}

// Rows out of their time are passed over, so several can serve one stage in turn.
Row<MCampaignQuestLinkOne> MCampaignQuestLink::GetFromStageID(int stage_id_) const {
  return First([=](const One& row) { return row.stage_id == stage_id_ && row.IsValid(); });
}

}  // namespace game
