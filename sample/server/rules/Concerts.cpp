/*
 * Checks the client's account of a concert against the player's record, then takes the event
 * tickets. SettleConcert lets other area types pass, compares rank and outcome, and asks IsEarned
 * about the claimed stars; tickets come last, after those checks. Shares of fans and of a piece's
 * experience are both judged by Reaches.
 */
#include "sample/server/rules/Concerts.h"

#include "game/event/data/MEventList.h"
#include "game/quest/data/MMainQuest.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/quest/data/MMainQuestBgm.h"
#include "game/quest/data/MMainQuestMission.h"
#include "game/quest/data/ScoreRank.h"
#include "game/util/Kinds.h"
#include "sample/server/rules/Gains.h"

namespace sample {

namespace {

// The client reckons shares in floating point and may be a little ahead.
bool Reaches(std::int64_t part, std::int64_t whole, int percent) {
  // The 1 is the allowance: for 50 per cent of 1000, 499 passes and 498 does not. A whole of 0 is
  // not reached.
  return whole > 0 && (part + 1) * 100 >= whole * percent;
}

bool IsEarned(const Turn& turn, const game::MMainQuestAreaOne& quest, int mission_id, int rank) {
  const auto mission = turn.tables.stars->Get(mission_id);
  if (!mission) return false;
  switch (mission->mission_type) {
    case game::QuestMissionType::TOTAL_RANK:
      return rank >= mission->IntValue();
    case game::QuestMissionType::CONCERT_MUSIC: {
      const auto piece = turn.tables.pieces->Get(quest.bgm);
      return piece && Reaches(turn.me.pieces[quest.bgm], piece->max_exp, mission->IntValue());
    }
    case game::QuestMissionType::CONCERT_FAN_RATE:
      return HasListeners(turn, quest.stage_id, mission->IntValue());
    default:
      // A star of another kind cannot be claimed.
      return false;
  }
}

}  // namespace

bool HasListeners(const Turn& turn, int stage_id, int percent) {
  std::int64_t fans = 0, most = 0;
  for (const auto& quest : turn.tables.quests->GetStageAreaList(stage_id, false)) {
    if (quest->area_type == game::AreaType::CONCERT) continue;
    const auto record = turn.me.quests.find(quest->quest_id);
    if (record != turn.me.quests.end()) fans += record->second.fans;
    // Battles not yet played count in full here: 800 fans of 1000 in one and none in another of
    // 1000 make 40 per cent.
    most += quest->max_fan;
  }
  return Reaches(fans, most, percent);
}

void SettleConcert(const Turn& turn, Gains& gains, const game::MMainQuestAreaOne& quest,
                   const ConcertOutcome& outcome) {
  if (quest.area_type != game::AreaType::CONCERT) return;
  Require(outcome.is_cleared == (outcome.rank >= game::ScoreRank::B), INVALID_INPUT,
          "rank and outcome do not agree");
  for (std::size_t i = 0; i < quest.mission.size(); ++i) {
    // Bit i stands for mission i, so stars of 5 claim the first and the third.
    if (outcome.stars >> i & 1)
      Require(IsEarned(turn, quest, quest.mission[i], outcome.rank), INVALID_INPUT, "a star was not earned");
  }
  const auto stage = turn.tables.stages->Get(quest.stage_id);
  const auto event = stage ? turn.tables.events->Get(stage->event_id) : nullptr;
  // A cost of 2 with times at 3 takes 6.
  if (event && quest.use_event_ticket > 0)
    gains.TakeItem(event->ticket_id, quest.use_event_ticket * turn.me.performance.times);
}

}  // namespace sample
