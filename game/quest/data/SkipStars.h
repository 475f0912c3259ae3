// The stars that a skipped run earns: it counts as rank S with the node's fixed number of fans.
#pragma once

#include "game/quest/data/MMainQuestArea.h"
#include "game/quest/data/MMainQuestMission.h"
#include "game/quest/data/ScoreRank.h"

namespace game {

// As bits. `fanRate` is the share of the node's fans that the player has after the run.
inline int StarsOfSkip(const MMainQuestArea::One& node, const MMainQuestMission& missions, float fanRate) {
  int stars = 0;
  for (std::size_t i = 0; i < node.mission.size(); ++i) {
    const Row<MMainQuestMission::One> mission = missions.Get(node.mission[i]);
    if (!mission) continue;
    std::optional<int> reached;
    if (mission->mission_type == QuestMissionType::TOTAL_RANK) reached = ScoreRank::S;
    if (mission->mission_type == QuestMissionType::FAN) reached = node.skip_get_fan;
    if (mission->mission_type == QuestMissionType::FAN_RATE) reached = FloorToInt(fanRate * 100);
    if (reached && *reached >= mission->IntValue()) stars |= 1 << i;
  }
  return stars;
}

}  // namespace game
